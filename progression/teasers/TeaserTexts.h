#pragma once

#include "ui/widgets/Label.h"

// A line of a scene that comes in when its text changes, and then sways from side to side.
class TeaserText : public Label
{
public:
    void loadFromXml(const std::string& basePath, const TiXmlElement* element) override;
    void willAppear() override;
    void setText(bool isKey, const std::string& text) override;
    void update(double elapsedMs) override;

protected:
    virtual void startAnew() = 0;
    virtual void move() = 0;
    float getSway() const;

    double elapsed = 0;    // milliseconds
    float baseX = 0;
    float amplitude = 0;
    float speed = 0;    // half swings a second

private:
    bool active = false;    // from its first appearance on
};

// "TeaserTextFromLeft": slides in.
class TeaserTextFromLeft : public TeaserText
{
public:
    TeaserTextFromLeft() { amplitude = 5; }
    void loadFromXml(const std::string& basePath, const TiXmlElement* element) override;

private:
    void startAnew() override { elapsed = -moveTime; }
    void move() override;

    double moveTime = 500;
};

// "TeaserTextAlpha": fades in.
class TeaserTextAlpha : public TeaserText
{
public:
    void loadFromXml(const std::string& basePath, const TiXmlElement* element) override;
    void willAppear() override;

private:
    void startAnew() override { elapsed = 0; }
    void move() override;

    double duration = 0;
    float from = 0, to = 1;
};

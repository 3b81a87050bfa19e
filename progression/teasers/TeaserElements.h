#pragma once

#include "game/widgets/ElementImage.h"
#include "ui/CommandWidget.h"

#include <vector>

// "ElementImage": one element, by its name. <ElementImage element="Lava"/>
class TeaserElementImage : public ElementImage
{
public:
    void loadFromXml(const std::string& basePath, const TiXmlElement* element) override;
};

// "FloatingElements": a row of elements that bob up and down. With the command "drop" the first one falls out and the
// others close up. <FloatingElements elements="Fire,Earth" width="600" height="400" handler="row"/>
class FloatingElements : public CommandWidget
{
public:
    void loadFromXml(const std::string& basePath, const TiXmlElement* element) override;
    void update(double elapsedMs) override;
    bool handleCommand(const std::string& name, const std::vector<std::string>& params) override;

private:
    float getRowStart() const;
    void updateRow(double elapsedMs);
    void updateDrop();

    std::vector<ElementImage*> row;    // our children
    ElementImage* dropping = nullptr;
    float size = 0;    // of an element
    float amplitude = 7;
    float speed = 2;    // half swings a second

    // Milliseconds
    double elapsed = 0;
    double dropTime = 500;
    double dropStart = 0;
    float dropFrom = 0;    // its height then
};

// "FlyingElements": they cross the screen from left to right, one after the other.
class FlyingElements : public Widget
{
public:
    void loadFromXml(const std::string& basePath, const TiXmlElement* element) override;
    void update(double elapsedMs) override;

private:
    struct Flight
    {
        ElementImage* image;    // our child
        std::vector<ofPoint> path;
    };
    std::vector<Flight> flights;
    double elapsed = 0;    // milliseconds
    double time = 5000;
};

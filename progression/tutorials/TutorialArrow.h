#pragma once

#include "ui/Widget.h"

// "TutorialArrow": points at something and swings gently. Its file says how it looks; a Label "text" in it says what to
// do. <TutorialArrow speed="1 0" amp="3" text="TUTORIAL_GOAL"/>
class TutorialArrow : public Widget
{
public:
    using Widget::Widget;

    void setText(bool isKey, const std::string& text);

    void loadFromXml(const std::string& basePath, const TiXmlElement* element) override;
    void willAppear() override;
    void setPosition(const ofPoint& position) override;
    void setPositionXY(float x, float y) override;
    void update(double elapsedMs) override;

    ofPoint offset;    // from its position

private:
    ofPoint basePosition;
    ofPoint speed = {1, 0, 0};    // half swings a second
    float amplitude = 3;
    double time = 0;    // milliseconds
};

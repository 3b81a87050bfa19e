#pragma once

#include "ui/Widget.h"
#include "ui/animation/Action.h"

// "TutorialHand": shows again and again how its parent is to be moved.
// <TutorialHand offset_x="40" duration="1" repeat="3"/>
class TutorialHand : public Widget
{
public:
    using Widget::Widget;
    void loadFromXml(const std::string& basePath, const TiXmlElement* element) override;
    void willAppear() override;
    void update(double elapsedMs) override;

private:
    ofPoint offset;
    float duration = 1;    // seconds
    int repeat = -1;       // below 1: for ever
    std::unique_ptr<ActionRepeat> animation;
};

#pragma once

#include "ui/Widget.h"

// "StatusBarGoal": the element that a puzzle asks for: its picture in the child "icon", `icon_height` high, and what to
// do in the child "text".
class StatusBarGoal : public Widget
{
public:
    using Widget::Widget;

    void loadFromXml(const std::string& basePath, const TiXmlElement* element) override;
    void willAppear() override;

private:
    std::string messageKey = "PUZ_TARGET_MSG";
    float iconHeight = 50;
};

#pragma once

#include "ui/widgets/JButton.h"

// "ToolbarButton": a button with a light behind it while it is pressed and for a moment after, so that even a quick tap
// is seen. <ToolbarButton image="shop.png" tap="tap.png"/>
class ToolbarButton : public JButton
{
public:
    using JButton::JButton;

    void loadFromXml(const std::string& basePath, const TiXmlElement* element) override;
    void loadResources(bool asynchronous) override;
    void unloadResources() override;
    bool touchUp(const ofPoint& point) override;
    void update(double elapsedMs) override;
    void drawContent() override;

private:
    std::string tapPath = "toolbar/tap.png";
    HeldImage tapImage;
    double tapTimeLeft = 0;    // milliseconds
};

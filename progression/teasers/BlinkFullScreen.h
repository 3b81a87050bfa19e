#pragma once

#include "ui/Widget.h"

// "BlinkFullScreen": a white flash over the whole window, each time it is shown. It hides by itself.
class BlinkFullScreen : public Widget
{
public:
    void loadFromXml(const std::string& basePath, const TiXmlElement* element) override;
    void setVisible(bool visible) override;
    void drawContent() override;
    void update(double elapsedMs) override;

private:
    double time = 0;    // milliseconds
    double remaining = 0;
};

#pragma once

#include "ui/widgets/Label.h"

// "VersionWidget": a label that shows the game's version at an edge of the window once it has one: screen_align="SE"
class VersionWidget : public Label
{
public:
    using Label::Label;
    void loadFromXml(const std::string& basePath, const TiXmlElement* element) override;
    void drawContent() override;

private:
    int screenAlign = 0;    // 0: a plain label
};

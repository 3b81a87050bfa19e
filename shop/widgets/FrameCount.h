#pragma once

#include "ui/widgets/Label.h"

// "FrameCount": tells how many elements the frames of that name would mark now, in a text with a place for the number.
// <FrameCount frames="dotted" text="SHOP_FOR_A_DAY"/>
class FrameCount : public Label
{
public:
    using Label::Label;
    void loadFromXml(const std::string& basePath, const TiXmlElement* element) override;
    void willAppear() override;

private:
    std::string frames;
    std::string textKey;
};

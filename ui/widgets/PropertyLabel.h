#pragma once

#include "ui/widgets/Label.h"

// "PropertyText": a text like "$title" is what the property "title" of this widget or one around it says.
class PropertyLabel : public Label
{
public:
    using Label::Label;
    void loadFromXml(const std::string& basePath, const TiXmlElement* element) override;
    void willAppear() override;

private:
    std::string rawText;
};

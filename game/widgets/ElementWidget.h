#pragma once

#include "game/widgets/ElementImage.h"

// "ElementWidget": an element placed by a layout.
// <ElementWidget element="Fire" frame="solid" show_name="0" queue_key="HINT_ELEMENT"/>
// With a queue_key the next message of that name tells the element whenever the widget appears.
class ElementWidget : public ElementImage
{
public:
    explicit ElementWidget(const std::string& elementName = "");

    void loadFromXml(const std::string& basePath, const TiXmlElement* element) override;
    void willAppear() override;
    void setElementName(const std::string& name) override;    // shown from the next refresh on
    void drawName() override;

private:
    bool showName = true;
    std::string queueKey;
};

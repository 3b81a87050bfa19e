/*
 * Keeps the text as written, so that each appearance can look up its "$" property anew before
 * Label::willAppear runs.
 */
#include "ui/widgets/PropertyLabel.h"

#include "core/Xml.h"

void PropertyLabel::loadFromXml(const std::string& basePath, const TiXmlElement* element)
{
    Label::loadFromXml(basePath, element);
    rawText = getXmlAttribute(element, "text", rawText);
}

void PropertyLabel::willAppear()
{
    if (rawText.starts_with('$'))
        setText(textIsKey, getInheritedProperty(rawText.substr(1)));
    Label::willAppear();
}

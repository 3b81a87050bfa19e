/*
 * Writes the entries of a property container as Property elements under one Properties element,
 * and reads them back by the same names.
 */
#include "core/StringStringProperty.h"

#include "core/Xml.h"

bool StringStringProperty::serialize(TiXmlElement* element) const
{
    TiXmlElement* properties = addXmlElement(element, "Properties");
    if (!properties)
        return false;

    for (const auto& [key, value] : entries())
    {
        TiXmlElement* property = addXmlElement(properties, "Property");
        property->SetAttribute("key", key);
        addXmlText(property, value);
    }
    return true;
}

bool StringStringProperty::deserialize(const TiXmlElement* element)
{
    // The old entries go first, so a null element or a missing Properties leaves the container
    // empty, not unchanged.
    clear();
    const TiXmlElement* properties = element ? element->FirstChildElement("Properties") : nullptr;
    if (!properties)
        return false;

    for (auto* property : getXmlChildren(properties, "Property"))
    {
        const std::string key = getXmlAttribute(property, "key");
        if (!key.empty())
            set(key, getXmlText(property));
    }
    return true;
}

/*
 * Writes the description of an element to XML and reads it back, with the texts as attributes and
 * the flags and the group as child elements. Both methods must use the same names.
 */
#include "game/data/LogicElementInfo.h"

#include "core/Xml.h"

bool LogicElementInfo::serialize(TiXmlElement* element) const
{
    element->SetAttribute("name", name);
    element->SetAttribute("tags", tags);
    element->SetAttribute("jsondata", jsondata);
    // Flags are written as 1 or 0, and reading takes any other number than 0 for true.
    addXmlTextInt(addXmlElement(element, "Adult"), adult);
    addXmlTextInt(addXmlElement(element, "Quest"), quest);
    addXmlTextInt(addXmlElement(element, "AsLast"), asLast);
    addXmlText(addXmlElement(element, "Group"), group);
    return true;
}

// Leaves the count as it was.
bool LogicElementInfo::deserialize(const TiXmlElement* element)
{
    name = getXmlAttribute(element, "name");
    tags = getXmlAttribute(element, "tags");
    jsondata = getXmlAttribute(element, "jsondata");
    adult = getXmlTextInt(element->FirstChildElement("Adult")) != 0;
    quest = getXmlTextInt(element->FirstChildElement("Quest")) != 0;
    asLast = getXmlTextInt(element->FirstChildElement("AsLast")) != 0;
    group = getXmlText(element->FirstChildElement("Group"));
    return true;
}

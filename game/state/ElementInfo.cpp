/*
 * Writes what the player has of an element, such as its count and unlock time, into XML next to
 * the definition that the base class handles, and reads it back.
 */
#include "game/state/ElementInfo.h"

#include "core/ReadNumber.h"
#include "core/Strings.h"
#include "core/Xml.h"

bool ElementInfo::serialize(TiXmlElement* element) const
{
    element->SetAttribute("ghost_time", std::to_string(unlockTime));
    element->SetAttribute("count", count);
    element->SetAttribute("initial", initial ? 1 : 0);
    addXmlTextInt(addXmlElement(element, "Final"), isFinal);
    addXmlTextInt(addXmlElement(element, "HasPair"), hasPair);
    return LogicElementInfo::serialize(element);
}

bool ElementInfo::deserialize(const TiXmlElement* element)
{
    bool isNumber;
    const uint32_t number = stringToUInt(getXmlAttribute(element, "count"), &isNumber);
    // A count that is no number becomes 1, while "0" stays 0.
    count = isNumber ? static_cast<int>(number) : 1;
    unlockTime = 0;
    readInteger(getXmlAttribute(element, "ghost_time"), unlockTime);
    initial = getXmlAttribute(element, "initial") == "1";
    isFinal = getXmlTextInt(element->FirstChildElement("Final")) != 0;
    hasPair = getXmlTextInt(element->FirstChildElement("HasPair")) != 0;
    return LogicElementInfo::deserialize(element);
}

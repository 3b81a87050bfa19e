/*
 * Reads the things of a picture and carries their state to and from the save. load() takes what
 * the data fixes, the other two what changes in play; the item versions run the base first and add
 * their part.
 */
#include "hog/model/HOGObject.h"

#include "core/Strings.h"
#include "core/Xml.h"
#include "hog/model/HOGFile.h"

static int readState(const TiXmlElement* element)
{
    const int state = getXmlTextInt(element, HOGObject::Present);
    // Other numbers become Present, so 4 turns into 1, while 5 stays and counts as found.
    const bool isKnown = state == HOGObject::ToFind || state == HOGObject::Found || state == HOGObject::Done;
    return isKnown ? state : HOGObject::Present;
}

void HOGObject::load(const TiXmlElement* element)
{
    if (!element)
        return;
    name = getXmlAttribute(element, "name");
    clicker = element->FirstChildElement("Clicker") != nullptr;
    flyFile = keepInside(getXmlAttribute(element->FirstChildElement("Fly"), "file"));
}

void HOGObject::serialize(TiXmlElement& element) const
{
    // The name is saved as "id", by which HOGGame::load() finds the thing again.
    element.SetAttribute("id", name);
    addXmlTextInt(addXmlElement(&element, "State"), state);
}

void HOGObject::deserialize(const TiXmlElement* element)
{
    state = readState(element ? element->FirstChildElement("State") : nullptr);
}

void HOGItemObject::load(const TiXmlElement* element)
{
    HOGObject::load(element);
    if (!element)
        return;
    contoursFile = keepInside(getXmlAttribute(element->FirstChildElement("Contours"), "file"));
    worldText = getXmlText(element->FirstChildElement("World"));
    // "fire,metal,?" gives the three parts "fire", "metal" and "?".
    reactions = splitString(getXmlText(element->FirstChildElement("Reaction")), ",;", true);
}

void HOGItemObject::serialize(TiXmlElement& element) const
{
    HOGObject::serialize(element);
    addXmlTextInt(addXmlElement(&element, "OnBoard"), onBoard);
}

void HOGItemObject::deserialize(const TiXmlElement* element)
{
    HOGObject::deserialize(element);
    onBoard = element && getXmlTextInt(element->FirstChildElement("OnBoard")) != 0;
}

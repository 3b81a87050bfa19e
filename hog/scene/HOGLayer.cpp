#include "hog/scene/HOGLayer.h"

#include "core/Xml.h"

void HOGLayer::loadLayer(const TiXmlElement* element, const std::string&)
{
    setName(getXmlAttribute(element, "name"));
    setVisible(getXmlAttributeInt(element, "visible", 1) != 0);
}

#include "ui/PropertyValues.h"

#include "core/Strings.h"
#include "ui/Color.h"

ofPoint getPointProperty(PropertyContainer* properties, const std::string& name)
{
    if (!properties || name.empty())
        return {};
    return {ofToFloat(properties->get(name + "_x")), ofToFloat(properties->get(name + "_y")), 0};
}

void setPointProperty(PropertyContainer* properties, const ofPoint& point, const std::string& name)
{
    if (!properties || name.empty())
        return;
    properties->set(name + "_x", ofToStringPrecision(point.x, 2));
    properties->set(name + "_y", ofToStringPrecision(point.y, 2));
}

uint32_t getColorProperty(const PropertyContainer* properties, const std::string& key)
{
    const uint32_t red = 0xFFFF0000;
    return parseHexColor(getPropertyOr(properties, key, ""), red);
}

#pragma once

#include "core/Geometry.h"
#include "core/PropertyContainer.h"

#include <cstdint>
#include <string>

// Points and colours in a property map. A point takes two entries, NAME_x and NAME_y.
ofPoint getPointProperty(PropertyContainer* properties, const std::string& name);    // missing entries: 0
void setPointProperty(PropertyContainer* properties, const ofPoint& point, const std::string& name);
uint32_t getColorProperty(const PropertyContainer* properties, const std::string& key);    // opaque red when unreadable

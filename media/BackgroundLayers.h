#pragma once

#include "core/Geometry.h"

#include <cstdint>
#include <map>
#include <string>
#include <vector>

class TiXmlDocument;

// A picture in an atlas whose places are counted in cells.
struct BackgroundLayer
{
    std::string name;
    ofRectangle rect;
    std::string addition;
};

// Fills in the colours by layer name and the layers by the path of their atlas.
bool readBackgroundLayers(const TiXmlDocument& document, std::map<std::string, uint32_t>& colors,
                          std::map<std::string, std::vector<BackgroundLayer>>& layers);

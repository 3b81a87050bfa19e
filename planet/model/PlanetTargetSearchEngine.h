#pragma once

#include <string>
#include <vector>

// Chooses what a mission asks for: something with a place on the planet that the player hasn't found yet, but could in
// a few reactions.
class PlanetTargetSearchEngine
{
public:
    PlanetTargetSearchEngine();    // reads the settings "planet_min_depth" and "planet_max_depth"
    std::string pickTarget(const std::vector<std::string>& excluded) const;    // "" when there is none

private:
    int minDepth, maxDepth;    // reactions away
};

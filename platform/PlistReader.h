#pragma once

#include <string>

// Looks up texts in a property list of the data folder.
class PlistReader
{
public:
    // The text under "outer.inner"; "" when there is none.
    std::string readValue(const std::string& fileName, const std::string& keyPath);
};

#pragma once

#include <string>

// The path that a data file names, relative to that file. "" for one that leaves the data folder.
std::string resolveDataPath(const std::string& baseFile, const std::string& path);

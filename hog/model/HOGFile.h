#pragma once

#include <string>

// A file that the data of a game names, as it stands there; "" when it would lie outside the data folder.
std::string keepInside(const std::string& file);

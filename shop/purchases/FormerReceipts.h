#pragma once

#include <functional>
#include <string>

// What was paid belongs to this machine, but older versions kept it with who had paid. Has each such file read, and
// removes them once what was in them is saved in its new place.
void takeOverFromPlayers(const std::string& path, const std::function<void(const std::string& path)>& load,
                         const std::function<void()>& save);

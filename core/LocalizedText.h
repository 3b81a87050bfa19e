#pragma once

#include <functional>
#include <string>

std::string localizedText(const std::string& key);    // the key itself until a source is set
void setLocalizedTextSource(std::function<std::string(const std::string& key)> source);

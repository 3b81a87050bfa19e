#include "core/LocalizedText.h"

#include <utility>

namespace
{
std::function<std::string(const std::string& key)> textSource;
}

std::string localizedText(const std::string& key)
{
    return textSource ? textSource(key) : key;
}

void setLocalizedTextSource(std::function<std::string(const std::string& key)> source)
{
    textSource = std::move(source);
}

#pragma once

#include "core/Published.h"

#include <string>

// The texts in the player's language.
class TextSource
{
public:
    virtual ~TextSource() = default;
    virtual std::string getString(const std::string& key, bool emptyIfMissing = false) const = 0;    // else the key

private:
    Published<TextSource> published{this};
};

std::string localizedText(const std::string& key);    // the key itself until there are texts

#pragma once

#include <cstdint>
#include <optional>
#include <string>

// Texts may colour a span: "{{color=ffda6228}}locked{{/color}}". This is one of the two tags.
struct ColorTag
{
    size_t length = 0;                // 0: no tag
    std::optional<uint32_t> color;    // none: the closing tag
};

ColorTag readColorTag(const std::string& text, size_t position);

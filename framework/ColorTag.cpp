#include "framework/ColorTag.h"

#include <charconv>
#include <string_view>

ColorTag readColorTag(const std::string& text, size_t position)
{
    constexpr std::string_view opening = "{{color=", closing = "{{/color}}";

    if (text[position] != '{')
        return {};
    if (text.compare(position, closing.size(), closing) == 0)
        return {closing.size(), std::nullopt};
    if (text.compare(position, opening.size(), opening) != 0)
        return {};

    uint32_t color = 0;
    const char* const end = text.data() + text.size();
    const auto [rest, error] = std::from_chars(text.data() + position + opening.size(), end, color, 16);
    if (error != std::errc() || !std::string_view(rest, end - rest).starts_with("}}"))
        return {};
    return {static_cast<size_t>(rest + 2 - text.data()) - position, color};
}

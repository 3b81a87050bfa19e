/*
 * Reads and writes UTF-8 one character at a time. takeCharacter shortens the caller's view, and a
 * damaged sequence costs just one byte, so that reading can go on behind it. isUtf8 is built on
 * this, and isPlainText on isUtf8.
 */
#include "core/Utf8.h"

#include <algorithm>

namespace
{
constexpr char32_t unknownCharacter = 0xFFFD;

bool isFollowingByte(char byte)
{
    return (byte & 0xC0) == 0x80;
}
}

char32_t takeCharacter(std::string_view& text)
{
    const auto first = static_cast<unsigned char>(text.front());
    text.remove_prefix(1);
    if (first < 0x80)
        return first;

    const size_t following = first < 0xC0 ? 0 : first < 0xE0 ? 1 : first < 0xF0 ? 2 : 3;
    const std::string_view rest = text.substr(0, following);
    if (following == 0 || rest.size() < following || !std::all_of(rest.begin(), rest.end(), isFollowingByte))
        return unknownCharacter;

    text.remove_prefix(following);
    // The mask keeps the value bits of the first byte: 0x1F, 0x0F or 0x07 for one, two or three
    // following bytes. For C3 A9 this gives 3, then 3 << 6 | 0x29 = 0xE9.
    char32_t character = first & (0x3F >> following);
    for (const char byte : rest)
        character = character << 6 | (byte & 0x3F);
    return character;
}

void appendCharacter(std::string& text, char32_t character)
{
    const auto appendFollowing = [&](int shift) { text += static_cast<char>(0x80 | (character >> shift & 0x3F)); };

    if (character < 0x80)
        text += static_cast<char>(character);
    else if (character < 0x800)
        text += static_cast<char>(0xC0 | character >> 6);
    else if (character < 0x10000)
        text += static_cast<char>(0xE0 | character >> 12);
    else
        text += static_cast<char>(0xF0 | (character >> 18 & 7));

    // The higher bits must go first: U+20AC becomes E2, then 82, then AC.
    if (character >= 0x10000)
        appendFollowing(12);
    if (character >= 0x800)
        appendFollowing(6);
    if (character >= 0x80)
        appendFollowing(0);
}

bool isUtf8(std::string_view text)
{
    while (true)
    {
        const auto special = std::find_if(text.begin(), text.end(), [](char byte) { return byte < 0; });
        text.remove_prefix(special - text.begin());
        if (text.empty())
            return true;

        const size_t before = text.size();
        // A real U+FFFD takes three bytes, so only one that took a single byte is damage.
        if (takeCharacter(text) == unknownCharacter && text.size() == before - 1)
            return false;
    }
}

bool isPlainText(std::string_view text)
{
    const auto isStray = [](char c)
    { return static_cast<unsigned char>(c) < ' ' && c != '\n' && c != '\r' && c != '\t'; };
    return isUtf8(text) && std::none_of(text.begin(), text.end(), isStray);
}

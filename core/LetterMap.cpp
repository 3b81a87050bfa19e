/*
 * Loads letter replacements from an XML file and applies them to a text one character at a time.
 * load() drops the old table first, so after a failure apply() returns texts unchanged.
 */
#include "core/LetterMap.h"

#include "core/Utf8.h"
#include "core/Xml.h"

bool LetterMap::load(const std::string& path)
{
    letters.clear();
    TiXmlDocument document;
    if (!loadXmlDocument(document, path))
        return false;

    const TiXmlElement* alphabet = document.FirstChildElement("Alphabet");
    if (!alphabet)
        return false;
    for (auto* letter : getXmlChildren(alphabet, "Letter"))
        letters[getXmlAttribute(letter, "name")] = getXmlText(letter);
    return true;
}

std::string LetterMap::apply(const std::string& text) const
{
    std::string result;
    for (std::string_view rest = text; !rest.empty();)
    {
        // takeCharacter() shortens rest from the front, so the bytes between start and its new
        // beginning are the character.
        const char* start = rest.data();
        takeCharacter(rest);
        const std::string character(start, rest.data());
        const auto entry = letters.find(character);
        result += entry == letters.end() ? character : entry->second;
    }
    return result;
}

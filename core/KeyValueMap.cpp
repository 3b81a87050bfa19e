/*
 * Keeps names and values as texts in a sorted map and converts between the map and a line of
 * pairs. Numbers and lists are stored as text too: the setters format them, and the getters parse
 * them again at each call.
 */
#include "core/KeyValueMap.h"

#include "core/Strings.h"

KeyValueMap::KeyValueMap(const std::string& text)
{
    parse(text);
}

void KeyValueMap::parse(const std::string& text)
{
    values.clear();
    for (const std::string& pair : splitString(text, ";", true))
    {
        const size_t sign = pair.find('=');
        const std::string key = trimString(pair.substr(0, sign));
        // Only the first "=" divides a pair, so "a=b = c" stores "b = c" under "a". Without a sign
        // the whole pair is the name and the value is empty. A later pair replaces an earlier one
        // of the same name.
        values[key] = sign == pair.npos ? "" : trimString(pair.substr(sign + 1));
    }
}

std::string KeyValueMap::toString() const
{
    std::string text;
    for (const auto& [key, value] : values)
        text += key + " = " + value + ";";
    return text;
}

bool KeyValueMap::has(const std::string& key) const
{
    return values.count(key) > 0;
}

std::string KeyValueMap::getString(const std::string& key, const std::string& fallback) const
{
    const auto found = values.find(key);
    // A name that is present with an empty value gives "", not the fallback.
    return found == values.end() ? fallback : found->second;
}

int KeyValueMap::getInt(const std::string& key) const
{
    return ofToInt(getString(key));
}

float KeyValueMap::getFloat(const std::string& key, float fallback) const
{
    return has(key) ? ofToFloat(getString(key)) : fallback;
}

void KeyValueMap::getList(const std::string& key, const std::string& separators, std::vector<std::string>& list) const
{
    // Unlike parse(), this keeps empty pieces, so "Fire,,Air" gives three.
    if (has(key))
        list = splitString(getString(key), separators, false);
}

void KeyValueMap::setString(const std::string& key, const std::string& value)
{
    values[key] = value;
}

void KeyValueMap::setInt(const std::string& key, int value)
{
    setString(key, intToString(value));
}

void KeyValueMap::setFloat(const std::string& key, float value)
{
    setString(key, formatString("%9.9f", value));
}

void KeyValueMap::setList(const std::string& key, const std::vector<std::string>& list, const std::string& separator)
{
    std::string text;
    // Compares addresses, so a later piece with the same text as the first still gets a separator.
    for (const std::string& piece : list)
        text += (&piece == &list.front() ? "" : separator) + piece;
    setString(key, text);
}

/*
 * Reads each input as settings and asks for every listed value again by its key; as text, it must
 * equal the listed one.
 */
#include "core/Config.h"
#include "fuzz/Fuzz.h"

void readText(const std::string& text)
{
    const Config config(text);
    std::map<std::string, std::string> values;
    config.getValuesWithPrefix("", values);
    for (const auto& [key, value] : values)
    {
        int first = 0, second = 0;
        config.getIntPair(key, first, second);
        config.getSignedInt(key);
        require(config.getString(key) == value);
    }
}

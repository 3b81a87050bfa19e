/*
 * Loads a property list anew for each lookup and walks down its nested dictionaries, one part of
 * the dotted path at a time.
 */
#include "platform/PlistReader.h"

#include "core/Paths.h"
#include "core/Strings.h"
#include "core/Xml.h"

namespace
{
const TiXmlElement* findValue(const TiXmlElement* dictionary, const std::string& key)
{
    for (auto* child : getXmlChildren(dictionary, "key"))
    {
        if (getXmlText(child) == key)
            return child->NextSiblingElement();
    }
    return nullptr;
}
}

std::string PlistReader::readValue(const std::string& fileName, const std::string& keyPath)
{
    TiXmlDocument document;
    if (!loadXmlDocument(document, getDataPath(fileName)))
        return "";

    std::vector<std::string> keys = ofSplitString(keyPath, ".");
    if (keys.back().empty())
        keys.pop_back();    // a dot at the end adds no key

    const TiXmlElement* value = keys.empty() ? nullptr : document.RootElement()->FirstChildElement();
    for (std::size_t i = 0; i < keys.size() && value; ++i)
    {
        // For "a.b", the value of "a" must be a dict before "b" is looked up in it.
        if (i > 0 && value->ValueStr() != "dict")
            return "";
        value = findValue(value, keys[i]);
    }
    return value && value->ValueStr() == "string" ? getXmlText(value) : "";
}

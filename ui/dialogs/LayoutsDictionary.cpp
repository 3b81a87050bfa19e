#include "ui/dialogs/LayoutsDictionary.h"

#include "core/Paths.h"
#include "core/Xml.h"

static const TiXmlElement* loadEntries(TiXmlDocument& document)
{
    loadXmlDocument(document, getDataPath("data/layouts_dictionary.xml"));
    const TiXmlElement* root = document.RootElement();
    return root ? root->FirstChildElement() : nullptr;
}

std::string getLayoutsDictionaryText(const std::string& key)
{
    TiXmlDocument document;
    for (auto* entry = loadEntries(document); entry; entry = entry->NextSiblingElement())
        if (entry->ValueStr() == key)
            return getXmlText(entry);
    return "";
}

std::string findLayoutsDictionaryKey(const std::string& text)
{
    TiXmlDocument document;
    for (auto* entry = loadEntries(document); entry && !text.empty(); entry = entry->NextSiblingElement())
        if (getXmlText(entry) == text)
            return entry->ValueStr();
    return "";
}

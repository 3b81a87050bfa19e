#include "ui/dialogs/LayoutsDictionary.h"

#include "core/Paths.h"
#include "core/Xml.h"

static std::vector<const TiXmlElement*> loadEntries(TiXmlDocument& document)
{
    loadXmlDocument(document, getDataPath("data/layouts_dictionary.xml"));
    return getXmlChildren(document.RootElement());
}

std::string getLayoutsDictionaryText(const std::string& key)
{
    TiXmlDocument document;
    for (auto* entry : loadEntries(document))
        if (entry->ValueStr() == key)
            return getXmlText(entry);
    return "";
}

std::string findLayoutsDictionaryKey(const std::string& text)
{
    if (text.empty())
        return "";
    TiXmlDocument document;
    for (auto* entry : loadEntries(document))
        if (getXmlText(entry) == text)
            return entry->ValueStr();
    return "";
}

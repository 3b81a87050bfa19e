#include "ui/text/Localization.h"

#include "core/Device.h"
#include "core/Paths.h"
#include "core/Random.h"
#include "core/Strings.h"
#include "core/Xml.h"

#include <algorithm>
#include <cstdlib>
#include <utility>
#include <vector>

static const std::string markerFile = "interface.xml";    // a folder without it is no language

Localization::Localization(const std::string& rootFolder, const std::string& defaultLanguage)
    : rootFolder(rootFolder), defaultLanguage(toUpper(defaultLanguage))
{
}

Localization* Localization::instance()
{
    return Published<Localization>::get();
}

// Languages

void Localization::setRootFolder(const std::string& folder)
{
    rootFolder = folder;
    languages.clear();
    folders.clear();
    getAvailableLanguages();
}

const std::set<std::string>& Localization::getAvailableLanguages()
{
    if (languages.empty())
    {
        if (substitutions.empty())
            loadSubstitutions();
        findLanguages();
    }
    return languages;
}

void Localization::loadSubstitutions()
{
    TiXmlDocument document;
    if (!loadXmlDocument(document, joinPath(rootFolder, "subst.xml")))
        return;
    const TiXmlElement* root = document.RootElement();
    for (auto* entry : getXmlChildren(root, "Substitution"))
    {
        const std::string from = getXmlAttribute(entry, "from");
        const std::string to = getXmlAttribute(entry, "to");
        if (!from.empty() && !to.empty())
            substitutions[toUpper(from)] = toUpper(to);
    }
}

void Localization::findLanguages()
{
    currentLanguage.clear();
    std::vector<FileEntry> entries;
    Device::instance()->listFiles(rootFolder, entries);
    for (const FileEntry& entry : entries)
    {
        if (!entry.isFolder || entry.name.find('.') != std::string::npos)
            continue;
        std::string marker;
        Device::instance()->readFile(joinPath(joinPath(rootFolder, entry.name), markerFile), marker);
        if (marker.empty())
            continue;
        folders[toUpper(entry.name)] = entry.name;
        languages.insert(toUpper(entry.name));
    }
}

const std::string& Localization::chooseDefaultLanguage()
{
    if (!chosenDefault.empty())
        return chosenDefault;

    chosenDefault = defaultLanguage;
    getAvailableLanguages();
    const std::vector<std::string> preferred = Device::instance()->getPreferredLanguages();
    if (preferred.empty())
        return chosenDefault;

    std::string code = toUpper(preferred.front());
    if (const auto substitution = substitutions.find(code);
        !languages.contains(code) && substitution != substitutions.end())
        code = substitution->second;
    if (languages.contains(code))
        chosenDefault = code;
    return chosenDefault;
}

std::string Localization::resolveLanguage(const std::string& code)
{
    const std::string wanted = toUpper(code);
    return getAvailableLanguages().contains(wanted) ? wanted : chooseDefaultLanguage();
}

std::string Localization::getLanguageFolder(const std::string& code)
{
    const auto folder = folders.find(resolveLanguage(code));
    return folder == folders.end() ? "" : joinPath(rootFolder, folder->second);
}

std::string Localization::getCurrentLanguageFolder()
{
    return getLanguageFolder(currentLanguage);
}

std::string Localization::getDefaultLanguageFolder()
{
    return getLanguageFolder(defaultLanguage);
}

// Loading

void Localization::setLanguage(const std::string& code)
{
    getAvailableLanguages();
    if (code == currentLanguage)
        return;

    const auto load = [this](const std::string& folder)
    {
        strings.clear();
        links.clear();
        letterMap = {};
        sortOrder.reset();
        loadFolder(folder);
    };
    currentLanguage = code;
    defaultStrings.clear();
    const std::string folder = getCurrentLanguageFolder(), defaultFolder = getDefaultLanguageFolder();
    load(defaultFolder);
    if (folder == defaultFolder)
        return;
    defaultStrings = std::move(strings);
    std::map<std::string, std::string> defaultLinks = std::move(links);
    load(folder);
    links.merge(defaultLinks);
}

void Localization::loadFolder(const std::string& folder)
{
    std::vector<FileEntry> entries;
    if (!folder.empty())
        Device::instance()->listFiles(folder, entries);
    for (const FileEntry& entry : entries)
        if (!entry.isFolder && entry.name.find(".xml") != std::string::npos)
            loadFile(joinPath(folder, entry.name), entry.name);
}

void Localization::loadFile(const std::string& path, const std::string& name)
{
    if (name == "alphabet.xml")
    {
        letterMap.load(path);
        sortOrder.load(path);
        return;
    }

    TiXmlDocument document;
    if (!loadXmlDocument(document, path))
        return;
    if (name == "knowledge.xml")
        loadLinks(document);
    else
        loadStrings(document, name);
}

void Localization::loadLinks(const TiXmlDocument& document)
{
    const TiXmlElement* root = document.FirstChildElement("Links");
    for (auto* entry : getXmlChildren(root, "String"))
        links[getXmlAttribute(entry, "name")] = getXmlText(entry);
}

void Localization::loadStrings(const TiXmlDocument& document, const std::string& fileName)
{
    const TiXmlElement* root = document.FirstChildElement("Localization");
    if (!root)
        return;

    // Texts for this game or this platform alone take the place of the common ones.
    const Device& device = *Device::instance();
    const std::vector<std::string> platforms = splitString(getXmlAttribute(root, "platform"), " ,;", true);
    const bool replaces = fileName.find(device.getGameID()) != std::string::npos ||
                          std::find(platforms.begin(), platforms.end(), device.getPlatform()) != platforms.end();
    if (root->Attribute("platform") && !replaces)
        return;

    for (auto* entry : getXmlChildren(root, "String"))
    {
        const std::string key = unescapeLineBreaks(getXmlAttribute(entry, "name"));
        const std::string text = unescapeLineBreaks(getXmlText(entry));
        if (replaces)
            strings[key] = text;
        else
            strings.try_emplace(key, text);
    }
}

// Texts

std::string Localization::getString(const std::string& key, bool emptyIfMissing) const
{
    if (const std::string* text = findString({key}))
        return *text;
    return emptyIfMissing ? "" : key;
}

const std::string* Localization::findString(const std::vector<std::string>& keys) const
{
    for (const auto* texts : {&strings, &defaultStrings})
        for (const std::string& key : keys)
            if (const auto found = texts->find(key); found != texts->end())
                return &found->second;
    return nullptr;
}

std::string Localization::getLink(const std::string& key) const
{
    const auto found = links.find(key);
    return found == links.end() ? "" : found->second;
}

template <class Condition> std::string Localization::randomKey(Condition matches) const
{
    for (const auto* texts : {&strings, &defaultStrings})
    {
        std::vector<const std::string*> keys;
        for (const auto& [key, text] : *texts)
            if (matches(key))
                keys.push_back(&key);
        if (!keys.empty())
            return *pickRandom(keys);
    }
    return "";
}

std::string Localization::randomKeyWithPrefix(const std::string& prefix) const
{
    return randomKey([&](const std::string& key) { return key.starts_with(prefix); });
}

std::string Localization::randomKeyContaining(const std::string& part) const
{
    return randomKey([&](const std::string& key) { return key.find(part) != std::string::npos; });
}

std::string Localization::getRandomString(const std::string& prefix)
{
    const Localization* texts = instance();
    return texts ? texts->getString(texts->randomKeyWithPrefix(prefix)) : "";
}

std::string Localization::getPluralString(int number, const std::string& key)
{
    const Localization* texts = instance();
    if (!texts)
        return key;

    // The forms of a text are named by the last digit of the number: "1ELEMENTS"; "x1ELEMENTS" for 11, 21 and so on;
    // "1xELEMENTS" for all that have no form of their own.
    const long long count = std::llabs(number);
    const std::string digit = intToString(count % 10);
    std::vector<std::string> forms;
    if (count % 100 >= 10)
        forms.push_back("x" + digit + key);
    if (count % 100 < 10 || count % 100 >= 20)
        forms.push_back(digit + key);
    if (count == 0 || count > 2)
        forms.push_back("1x" + key);

    forms.push_back(key);

    const std::string* const text = texts->findString(forms);
    return text ? *text : key;
}

std::string stripBarMarks(const std::string& text)
{
    std::string stripped = text;
    std::erase(stripped, '|');
    return stripped;
}

std::string unescapeLineBreaks(const std::string& text)
{
    std::string unescaped = text;
    for (size_t mark = 0; (mark = unescaped.find("\\n", mark)) != std::string::npos; ++mark)
        unescaped.replace(mark, 2, 1, '\n');
    return unescaped;
}

#pragma once

#include "core/LetterMap.h"
#include "core/LocalizedText.h"
#include "ui/text/AlphabetSortOrder.h"

#include <map>
#include <set>
#include <string>
#include <vector>

class TiXmlDocument;

// The texts of the current language, read from a folder with one sub-folder per language. What a language lacks is told
// in the default one.
class Localization : public TextSource
{
public:
    Localization(const std::string& rootFolder, const std::string& defaultLanguage);
    static Localization* instance();    // the application's; null until it is made

    void setRootFolder(const std::string& folder);
    const std::set<std::string>& getAvailableLanguages();    // codes in capitals
    const std::string& chooseDefaultLanguage();
    std::string resolveLanguage(const std::string& code);    // itself when available, else the default one
    void setLanguage(const std::string& code);
    const std::string& getCurrentLanguage() const { return currentLanguage; }
    std::string getLanguageFolder(const std::string& code);    // "" when there is none
    std::string getCurrentLanguageFolder();
    std::string getDefaultLanguageFolder();

    std::string getString(const std::string& key, bool emptyIfMissing = false) const override;
    std::string getLink(const std::string& key) const;
    std::string randomKeyWithPrefix(const std::string& prefix) const;
    std::string randomKeyContaining(const std::string& part) const;

    // Of the application's texts
    static std::string getRandomString(const std::string& prefix);    // a text among the keys that begin so
    static std::string getPluralString(int number, const std::string& key);

    const LetterMap& getLetterMap() const { return letterMap; }
    const AlphabetSortOrder& getSortOrder() const { return sortOrder; }

private:
    void loadSubstitutions();
    void findLanguages();
    void loadFolder(const std::string& folder);
    void loadFile(const std::string& path, const std::string& name);
    void loadLinks(const TiXmlDocument& document);
    void loadStrings(const TiXmlDocument& document, const std::string& fileName);
    template <class Condition> std::string randomKey(Condition matches) const;
    const std::string* findString(const std::vector<std::string>& keys) const;    // the text of the first that has one

    LetterMap letterMap;
    AlphabetSortOrder sortOrder;
    std::string rootFolder;
    std::string currentLanguage;    // as it was asked for
    std::string defaultLanguage;
    std::string chosenDefault;
    std::map<std::string, std::string> folders;    // by language code
    std::set<std::string> languages;
    std::map<std::string, std::string> strings;
    std::map<std::string, std::string> defaultStrings;    // for keys of which the language has no form at all
    std::map<std::string, std::string> links;
    std::map<std::string, std::string> substitutions;    // languages that stand in for others
    Published<Localization> published{this};
};

std::string stripBarMarks(const std::string& text);         // without the "|" that mark where a word may break
std::string unescapeLineBreaks(const std::string& text);    // a backslash and an "n" become a line break

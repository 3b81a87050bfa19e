#pragma once

#include <map>
#include <string>

// The order of names in a language, from its "alphabet.xml".
class AlphabetSortOrder
{
public:
    void load(const std::string& path);
    void reset();                                          // by bytes
    std::string sortKey(const std::string& name) const;    // what of the name is ranked: its first letter, or all of it
    bool isLexical() const { return lexical; }             // only first letters are ranked
    bool less(const std::string& a, const std::string& b) const;    // ranked names before the others

private:
    bool lexical = true;
    std::map<std::string, int> ranks;
};

std::string getFirstCharacter(const std::string& text);
bool lessByLocalizedName(const std::string& a, const std::string& b);    // of text keys, in the current language

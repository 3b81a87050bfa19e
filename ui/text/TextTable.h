#pragma once

#include "core/Published.h"

#include <map>
#include <string>
#include <vector>

// A quote or message; several may stand under one key.
class TextEntry
{
public:
    std::string key;
    std::string text;
    std::string extra;    // the author of a quote
};

class TextTable : public std::map<std::string, std::vector<TextEntry>>    // by key
{
};

// Comma-separated files. `replace`: the file's texts take the place of earlier ones under the same key.
void loadQuoteTable(const std::string& path, TextTable& table, bool replace);      // key, text, extra
void loadMessageTable(const std::string& path, TextTable& table, bool replace);    // element, element, text, extra
void loadLanguageTexts(TextTable& table);    // all quotes and messages of the current language

const std::vector<TextEntry>& findTextList(const std::string& key, const TextTable& table);
TextEntry pickRandomTextOfKey(const std::string& key, const TextTable& table);             // empty when there is none
TextEntry pickRandomText(const std::vector<std::string>& keys, const TextTable& table);    // of one of the keys

inline TextTable* getTextTable()
{
    return Published<TextTable>::get();
}

#pragma once

#include <string>
#include <unordered_map>

// Replaces letters by others, for languages whose lists treat them alike.
class LetterMap
{
public:
    bool load(const std::string& path);    // <Alphabet><Letter name="ä">a</Letter>...
    std::string apply(const std::string& text) const;

private:
    std::unordered_map<std::string, std::string> letters;
};

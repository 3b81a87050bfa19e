#pragma once

#include <string>
#include <string_view>

// Takes the first character off a text that is not empty. A byte that belongs to none counts as U+FFFD.
char32_t takeCharacter(std::string_view& text);
void appendCharacter(std::string& text, char32_t character);
bool isUtf8(std::string_view text);
bool isPlainText(std::string_view text);    // UTF-8 that was not made of damaged bytes

#pragma once

#include <string>

// "data/layouts_dictionary.xml" translates between short keys and the names of screens; "" when nothing matches.
std::string getLayoutsDictionaryText(const std::string& key);
std::string findLayoutsDictionaryKey(const std::string& text);

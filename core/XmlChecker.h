#pragma once

#include <string>
#include <string_view>

// TinyXML calls itself for each nested element, reads past a cut-off character and says little about what is wrong.
// So a text is looked over before it goes there. Logs what is wrong with it, `source` being the name of the file, and
// returns the length of the sound part, which is safe to read.
size_t checkXml(std::string_view text, const std::string& source);

#pragma once

#include <cstddef>
#include <string>
#include <string_view>

// TinyXML calls itself for each nested element, reads past a cut-off character and says little about what is wrong.
// So a text is looked over before it goes there. Logs what is wrong with it, `source` being the name of the file.
struct XmlSoundness
{
    std::size_t safeLength = 0;    // of the part in front of the first fault
    bool isWhole = false;          // no fault, and every element is closed
};
XmlSoundness checkXml(std::string_view text, const std::string& source);

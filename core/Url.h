#pragma once

#include <map>
#include <string>

// Letters, digits and "-._~" stay, all else becomes %XX.
std::string urlEncode(const std::string& text);

// With "&", "" and "=": a=1&b=2
std::string joinUrlEncodedParams(const std::string& pairSeparator, const std::string& quote,
                                 const std::map<std::string, std::string>& params, const std::string& keySeparator);

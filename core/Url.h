#pragma once

#include <map>
#include <string>

// Nobody on the way can read what is asked there or answer in its place: "https://", or "http://" on this machine.
bool isPrivateAddress(const std::string& address);

// Letters, digits and "-._~" stay, all else becomes %XX.
std::string urlEncode(const std::string& text);

// With "&", "" and "=": a=1&b=2
std::string joinUrlEncodedParams(const std::string& pairSeparator, const std::string& quote,
                                 const std::map<std::string, std::string>& params, const std::string& keySeparator);

#include "core/Url.h"

#include <Poco/URI.h>

std::string urlEncode(const std::string& text)
{
    std::string encoded;
    Poco::URI::encode(text, ";/?:@&=+$,#!*'()[]", encoded);
    return encoded;
}

std::string joinUrlEncodedParams(const std::string& pairSeparator, const std::string& quote,
                                 const std::map<std::string, std::string>& params, const std::string& keySeparator)
{
    std::string joined;
    for (const auto& [name, value] : params)
    {
        if (!joined.empty())
            joined += pairSeparator;
        joined += urlEncode(name) + keySeparator + quote + urlEncode(value) + quote;
    }
    return joined;
}

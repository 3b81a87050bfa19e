/*
 * Judges by scheme and host whether an address is private, and percent-encodes texts and
 * parameters, with Poco for both.
 */
#include "core/Url.h"

#include <Poco/Exception.h>
#include <Poco/URI.h>

bool isPrivateAddress(const std::string& address)
{
    try
    {
        const std::size_t hostStart = address.find("://");
        // Parsing ends before the path, so a path that Poco refuses can't change the answer.
        // Without "://" the sum wraps to 2, and the test of hostStart below gives false.
        const Poco::URI server(address.substr(0, address.find_first_of("/?#", hostStart + 3)));
        const std::string& host = server.getHost();
        const bool isThisMachine = host == "localhost" || host == "127.0.0.1" || host == "::1";
        return hostStart != std::string::npos &&
               (server.getScheme() == "https" || (server.getScheme() == "http" && isThisMachine));
    }
    catch (const Poco::Exception&)
    {
        return false;
    }
}

std::string urlEncode(const std::string& text)
{
    std::string encoded;
    // Poco leaves reserved characters alone unless they are listed, and a bare & in a value would
    // look like a separator.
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

/*
 * Splits a web address into what a connection needs, after escaping the letters that may not stand
 * in one. Anything but http or https with a host gives nothing, and Poco's exceptions end here.
 */
#include "platform/http/HttpAddress.h"

#include <Poco/Exception.h>
#include <Poco/URI.h>
#include <cstdio>

namespace
{
std::string escapeForbidden(const std::string& text)
{
    std::string escaped;
    for (const unsigned char c : text)
    {
        // Room for "%", two digits and the closing zero: a blank becomes "%20". A "%" is left
        // alone, so an address that is already escaped is not escaped twice.
        char code[4] = {static_cast<char>(c)};
        if (c <= ' ' || c >= 127 || std::string("\"<>\\^`{|}").find(static_cast<char>(c)) != std::string::npos)
            std::snprintf(code, sizeof code, "%%%02X", c);
        escaped += code;
    }
    return escaped;
}
}

std::optional<HttpAddress> parseHttpAddress(const std::string& text)
{
    HttpAddress address;
    address.text = escapeForbidden(text);
    const std::size_t hostStart = address.text.find("://");
    if (hostStart == std::string::npos)
        return std::nullopt;

    try
    {
        const std::size_t pathStart = address.text.find_first_of("/?#", hostStart + 3);
        // Poco sees just the part before the path, so an unusual path or query can't make it
        // refuse the address.
        const Poco::URI server(address.text.substr(0, pathStart));
        address.secure = server.getScheme() == "https";
        address.host = server.getHost();
        address.port = server.getPort();
        if ((!address.secure && server.getScheme() != "http") || address.host.empty())
            return std::nullopt;

        if (pathStart != std::string::npos)
            address.pathAndQuery = address.text.substr(pathStart, address.text.find('#') - pathStart);
        if (!address.pathAndQuery.starts_with('/'))
            address.pathAndQuery.insert(address.pathAndQuery.begin(), '/');
        return address;
    }
    catch (const Poco::Exception&)
    {
        return std::nullopt;
    }
}

std::string withoutQuery(const std::string& address)
{
    return address.substr(0, address.find_first_of("?#"));
}

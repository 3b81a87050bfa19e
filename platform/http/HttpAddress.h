#pragma once

#include <cstdint>
#include <optional>
#include <string>

// An address that begins "http://" or "https://" and names a host.
struct HttpAddress
{
    bool secure = false;
    std::string host;
    uint16_t port = 80;
    std::string pathAndQuery;    // what the server is asked for, beginning "/"
    std::string text;            // the whole address
};

// Blanks, quotes, letters beyond ASCII and the like are escaped, all else stays as it was written. Nothing for any
// other address.
std::optional<HttpAddress> parseHttpAddress(const std::string& text);
std::string withoutQuery(const std::string& address);    // for the log: queries hold names and tokens

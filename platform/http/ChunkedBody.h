#pragma once

#include <Poco/Net/StreamSocket.h>
#include <string>

namespace Poco::Net
{
class HTTPClientSession;
}

// The rest of a reply that comes in chunks. Read by hand, since the library takes a connection that breaks off for the
// end of the reply.
class ChunkedBody
{
public:
    explicit ChunkedBody(Poco::Net::HTTPClientSession& session);    // after the headers; ends the session
    bool read(std::string& body, std::size_t largest);              // whether it came whole

private:
    bool receive();
    bool takeLine(std::string& line);

    std::string received;
    Poco::Net::StreamSocket socket;
};

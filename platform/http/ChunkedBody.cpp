/*
 * Reads a chunked body straight from the socket taken out of a Poco session. Bytes collect in a
 * buffer, from which read takes by turns a line with a size and that many bytes, until a size of
 * zero.
 */
#include "platform/http/ChunkedBody.h"

#include "core/ReadNumber.h"

#include <Poco/Buffer.h>
#include <Poco/Net/HTTPClientSession.h>

ChunkedBody::ChunkedBody(Poco::Net::HTTPClientSession& session)
{
    // The session may have read beyond the headers; those bytes begin the body and must be fetched
    // before the socket leaves it.
    Poco::Buffer<char> alreadyThere(0);
    session.drainBuffer(alreadyThere);
    received.assign(alreadyThere.begin(), alreadyThere.size());
    socket = session.detachSocket();
}

bool ChunkedBody::read(std::string& body, std::size_t largest)
{
    for (std::string line; takeLine(line);)
    {
        int64_t size = 0;
        // Sizes are hexadecimal: "1F" announces 31 bytes. Comparing with the room that is left
        // avoids a sum that could overflow.
        if (!readInteger(line, size, 16) || size < 0 || static_cast<std::size_t>(size) > largest - body.size())
            return false;
        if (size == 0)
            return true;

        while (received.size() < static_cast<std::size_t>(size))
            if (!receive())
                return false;
        body.append(received, 0, size);
        received.erase(0, size);
        if (!takeLine(line))    // the end of the chunk
            return false;
    }
    return false;
}

bool ChunkedBody::receive()
{
    char block[16384];
    const int count = socket.receiveBytes(block, sizeof block);
    if (count > 0)
        received.append(block, count);
    return count > 0;
}

bool ChunkedBody::takeLine(std::string& line)
{
    // Keeps a line that never ends from filling the memory.
    constexpr std::size_t longest = 1000;
    std::size_t end;
    while ((end = received.find('\n')) == std::string::npos)
        if (received.size() > longest || !receive())
            return false;
    line = received.substr(0, end);
    received.erase(0, end + 1);
    return true;
}

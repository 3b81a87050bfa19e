#include "platform/http/HttpRequest.h"

#include "platform/http/HttpAddress.h"

#include <Poco/Exception.h>
#include <Poco/Net/Context.h>
#include <Poco/Net/HTTPRequest.h>
#include <Poco/Net/HTTPResponse.h>
#include <Poco/Net/HTTPSClientSession.h>
#include <memory>

namespace
{
constexpr std::size_t largestBody = 64 << 20;

std::unique_ptr<Poco::Net::HTTPClientSession> openSession(const HttpAddress& address)
{
    using namespace Poco::Net;
    if (!address.secure)
        return std::make_unique<HTTPClientSession>(address.host, address.port);

    const Context::Ptr trust = new Context(Context::TLS_CLIENT_USE, "", Context::VERIFY_STRICT, 9, true);
    return std::make_unique<HTTPSClientSession>(address.host, address.port, trust);
}

// False for a body that is too large, or that ends before the length it was announced with.
bool readBody(std::istream& stream, std::streamsize announced, std::string& body)
{
    char block[16384];
    while (stream.read(block, sizeof block), stream.gcount() > 0)
    {
        body.append(block, static_cast<std::size_t>(stream.gcount()));
        if (body.size() > largestBody)
            return false;
    }
    return announced < 0 || body.size() == static_cast<std::size_t>(announced);
}
}

bool performHttp(const std::string& method, const std::string& url, const HttpHeaders& headers, const std::string& body,
                 int timeoutSeconds, ofxHttpResponse& response, int connectionTimeoutSeconds)
{
    response = {};
    response.url = url;
    const std::optional<HttpAddress> address = parseHttpAddress(url);
    if (!address)
        return false;

    try
    {
        const auto session = openSession(*address);
        const Poco::Timespan timeout(timeoutSeconds, 0);
        session->setTimeout(connectionTimeoutSeconds > 0 ? Poco::Timespan(connectionTimeoutSeconds, 0) : timeout,
                            timeout, timeout);

        Poco::Net::HTTPRequest request(method, address->pathAndQuery, Poco::Net::HTTPMessage::HTTP_1_1);
        for (const auto& [name, value] : headers)
            request.set(name, value);
        if (!body.empty() || method != "GET")
            request.setContentLength64(static_cast<Poco::Int64>(body.size()));
        session->sendRequest(request) << body << std::flush;

        Poco::Net::HTTPResponse reply;
        std::istream& stream = session->receiveResponse(reply);
        response.status = reply.getStatus();
        response.reason = reply.getReason();
        response.contentType = reply.getContentType();
        const std::streamsize announced = reply.hasContentLength() ? reply.getContentLength64() : -1;
        return readBody(stream, announced, response.body);
    }
    catch (const std::exception&)
    {
        return false;
    }
}

/*
 * Performs one HTTP exchange and holds its caller no longer than the time allowed. performHttp
 * checks the address and the headers, hands a copy of the request to a background thread and looks
 * at the result every 20 milliseconds. That thread opens a session over a Connection, sends, and
 * reads the body. When the time is up or the caller has to stop, performHttp ends the Connection,
 * which wakes the thread from its waiting, and returns without it. The two threads share just the
 * Connection and the task with its result.
 */
#include "platform/http/HttpRequest.h"

#include "core/Log.h"
#include "core/MainThread.h"
#include "core/Url.h"
#include "core/ofxThread.h"
#include "platform/http/ChunkedBody.h"
#include "platform/http/HttpAddress.h"

#include <Poco/AutoPtr.h>
#include <Poco/Exception.h>
#include <Poco/Net/Context.h>
#include <Poco/Net/HTTPRequest.h>
#include <Poco/Net/HTTPResponse.h>
#include <Poco/Net/HTTPSClientSession.h>
#include <Poco/Net/SecureStreamSocket.h>
#include <Poco/Net/SecureStreamSocketImpl.h>
#include <Poco/Net/StreamSocketImpl.h>
#include <algorithm>
#include <chrono>
#include <future>
#include <memory>
#include <mutex>
#include <sys/socket.h>
#include <tuple>
#include <utility>

namespace
{
constexpr std::size_t largestBody = 8 << 20;    // twice the largest save in the cloud

// A connection that another thread can end, whatever the one that uses it waits for.
class Connection : public Poco::Net::StreamSocketImpl
{
public:
    // Shuts the socket down but does not close it: the thread that waits on it wakes with an error
    // or an end and closes it itself. If there is no socket yet, hasEnded makes init refuse to
    // create one.
    void end()
    {
        const std::lock_guard guard(lock);
        hasEnded = true;
        if (initialized())
            ::shutdown(sockfd(), SHUT_RDWR);
    }
    void close() override
    {
        // The lock keeps end from shutting down a number that has just been closed and may already
        // belong to another file.
        const std::lock_guard guard(lock);
        StreamSocketImpl::close();
    }

protected:
    void init(int family) override
    {
        const std::lock_guard guard(lock);
        if (hasEnded)
            throw Poco::TimeoutException();
        StreamSocketImpl::init(family);
    }

private:
    std::mutex lock;
    bool hasEnded = false;
};

std::unique_ptr<Poco::Net::HTTPClientSession> openSession(const HttpAddress& address,
                                                          Poco::AutoPtr<Connection> connection)
{
    using namespace Poco::Net;
    std::unique_ptr<HTTPClientSession> session;
    if (address.secure)
    {
        // The last argument loads the usual certificate authorities, against which the strict
        // check measures the server.
        const Context::Ptr trust = new Context(Context::TLS_CLIENT_USE, "", Context::VERIFY_STRICT, 9, true);
        const StreamSocket socket(new SecureStreamSocketImpl(connection.get(), trust));
        session = std::make_unique<HTTPSClientSession>(SecureStreamSocket(socket));
    }
    else
        session = std::make_unique<HTTPClientSession>(StreamSocket(connection.duplicate()));
    // The socket is not connected yet. The session does that when it sends the request, so host
    // and port have to be set before.
    session->setHost(address.host);
    session->setPort(address.port);
    return session;
}

// False for a body that is too large, or that ends before the length it was announced with.
bool readBody(std::istream& stream, std::streamsize announced, std::string& body)
{
    char block[16384];
    // The last read usually fails for want of a full block, yet gcount still tells how many bytes
    // came; that is why it decides and not the state of the stream.
    while (stream.read(block, sizeof block), stream.gcount() > 0)
    {
        body.append(block, static_cast<std::size_t>(stream.gcount()));
        if (body.size() > largestBody)
            return false;
    }
    // A negative length means that none was announced, and then the end of the stream is the end
    // of the body. With 10 announced and 7 received the body is not whole.
    return announced < 0 || body.size() == static_cast<std::size_t>(announced);
}

// A line end within a value would begin a header of its own.
bool isHeader(const std::pair<const std::string, std::string>& header)
{
    // Through unsigned char the bytes of UTF-8 letters are above the blank; as signed ones they
    // would be negative and count as control letters.
    const auto isControl = [](char c) { return static_cast<unsigned char>(c) < ' ' && c != '\t'; };
    return std::ranges::none_of(header.first, isControl) && std::ranges::none_of(header.second, isControl);
}

struct Request
{
    std::string method;
    HttpAddress address;
    HttpHeaders headers;
    std::string body;
    Poco::Timespan connectionTimeout, timeout;
};

// What came of it, and whether it is whole.
std::pair<ofxHttpResponse, bool> exchange(const Request& request, const Poco::AutoPtr<Connection>& connection)
{
    ofxHttpResponse response;
    try
    {
        const auto session = openSession(request.address, connection);
        session->setTimeout(request.connectionTimeout, request.timeout, request.timeout);

        Poco::Net::HTTPRequest message(request.method, request.address.pathAndQuery, Poco::Net::HTTPMessage::HTTP_1_1);
        for (const auto& [name, value] : request.headers)
            message.set(name, value);
        // A POST with an empty body still announces a length of 0, while a GET without one
        // announces nothing.
        if (!request.body.empty() || request.method != "GET")
            message.setContentLength64(static_cast<Poco::Int64>(request.body.size()));
        session->sendRequest(message) << request.body << std::flush;

        Poco::Net::HTTPResponse reply;
        std::istream& stream = session->receiveResponse(reply);
        response.status = reply.getStatus();
        response.reason = reply.getReason();
        response.contentType = reply.getContentType();
        if (reply.getChunkedTransferEncoding())
        {
            // ChunkedBody takes the socket out of the session, so neither the session nor its
            // stream may be read afterwards.
            const bool isWhole = ChunkedBody(*session).read(response.body, largestBody);
            return {response, isWhole};
        }
        const std::streamsize announced = reply.hasContentLength() ? reply.getContentLength64() : -1;
        const bool isWhole = readBody(stream, announced, response.body);
        return {response, isWhole};
    }
    catch (const std::exception&)
    {
        // What arrived before the error is kept, so a status can be there although the reply is
        // not whole.
        return {response, false};
    }
}
}

bool performHttp(const std::string& method, const std::string& url, const HttpHeaders& headers, const std::string& body,
                 int timeoutSeconds, ofxHttpResponse& response, int connectionTimeoutSeconds)
{
    // Clears what an earlier call left, so that after a failure the caller doesn't take an old
    // reply for a new one.
    response = {};
    response.url = url;
    const std::optional<HttpAddress> address = parseHttpAddress(url);
    if (!address || !std::ranges::all_of(headers, isHeader))
        return false;
    if (!isPrivateAddress(address->text))
    {
        ofLog(OF_WARNING, "%s: not asked, as only https:// tells who answers", withoutQuery(url));
        return false;
    }

    // A server that hangs or dawdles can't be hurried, so the exchange is ended when the time is up or its caller has
    // to stop, and nobody waits for its thread.
    const int connectionTimeout = connectionTimeoutSeconds > 0 ? connectionTimeoutSeconds : timeoutSeconds;
    // A copy of everything, as the thread may go on after this call has returned and the caller's
    // strings are gone.
    const Request request = {method, *address, headers, body, {connectionTimeout, 0}, {timeoutSeconds, 0}};
    Poco::AutoPtr<Connection> connection(new Connection);
    // A packaged_task can't be copied, but a shared pointer to it can, and it keeps the task alive
    // for whichever side finishes last. Its future, unlike that of std::async, does not wait when
    // it is destroyed, so the early return below is immediate.
    const auto work = std::make_shared<std::packaged_task<std::pair<ofxHttpResponse, bool>()>>(
        [request, connection] { return exchange(request, connection); });
    auto result = work->get_future();
    if (!runInBackground([work] { (*work)(); }))
        return false;
    const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(timeoutSeconds);
    while (result.wait_for(std::chrono::milliseconds(20)) != std::future_status::ready)
        if (ofxThread::isCallerStopping() || std::chrono::steady_clock::now() >= end)
        {
            // The thread is left to finish by itself; its late result goes to the shared task and
            // not into response.
            connection->end();
            return false;
        }

    bool isWhole = false;
    std::tie(response, isWhole) = result.get();
    // The assignment above has replaced the whole response, and exchange leaves the url empty.
    response.url = url;
    return isWhole;
}

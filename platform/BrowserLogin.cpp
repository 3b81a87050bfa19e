/*
 * Waits on a local HTTP port for the browser to come back from a login and hands the wanted field
 * to a listener. The constructor binds the port, so the address is known before wait starts a
 * background thread that answers requests one by one. A login that arrives behind "#" takes two
 * requests: the first gets the page, whose script posts the fields back. LoginVisit is shared by
 * pointer, so the socket outlives a BrowserLogin that is destroyed during the wait.
 */
#include "platform/BrowserLogin.h"

#include "core/LocalizedText.h"
#include "core/MainThread.h"
#include "core/Strings.h"

#include <Poco/Exception.h>
#include <Poco/Net/HTMLForm.h>
#include <Poco/Net/HTTPRequestHandler.h>
#include <Poco/Net/HTTPRequestHandlerFactory.h>
#include <Poco/Net/HTTPServerConnection.h>
#include <Poco/Net/HTTPServerRequest.h>
#include <Poco/Net/HTTPServerResponse.h>
#include <Poco/Net/ServerSocket.h>
#include <algorithm>
#include <atomic>
#include <optional>
#include <random>
#include <thread>

using namespace Poco::Net;

// What the one who waits and the one who answers the browser share.
struct LoginVisit
{
    ServerSocket socket;
    std::string state, wanted;
    BrowserLogin::Fields expected;
    std::string doneText, refusedText;
    std::optional<std::string> value;
    // Atomic because the destructor sets it while the background thread reads it; the other fields
    // are written before that thread starts or, like value, by that thread alone.
    std::atomic<bool> isGivenUp = false;
};

namespace
{
const std::string path = "/login";

// What stands behind a "#" in an address stays in the browser, so the page itself passes it on.
const char* const page = R"(<!DOCTYPE html>
<meta charset="utf-8">
<title>Quorvane</title>
<body style="background: #12222e; color: #fff6e0; font: 24px serif; text-align: center">
<p style="margin-top: 30vh">%s</p>
<script>
const fields = location.hash.slice(1);
history.replaceState(null, '', location.pathname);
if (fields)
    fetch(location.pathname, {method: 'POST', body: new URLSearchParams(fields)})
        .then(reply => reply.text())
        .then(text => document.querySelector('p').textContent = text);
</script>
)";

class LoginPage : public HTTPRequestHandler
{
public:
    explicit LoginPage(std::shared_ptr<LoginVisit> visit) : visit(std::move(visit)) {}

    void handleRequest(HTTPServerRequest& request, HTTPServerResponse& response) override
    {
        const HTMLForm fields(request, request.stream());
        const std::string value = fields.get(visit->wanted, "");
        const std::string& address = request.getURI();
        // A request without fields passes, since it may be the first of two. Other paths, such as
        // the icon that browsers ask for, and fields with a wrong state get 404 and leave the wait
        // running.
        if (address.substr(0, address.find('?')) != path || (!fields.empty() && !isExpected(fields, value)))
        {
            response.setStatusAndReason(HTTPResponse::HTTP_NOT_FOUND);
            response.sendBuffer("", 0);
            return;
        }

        const std::string text = fields.empty() ? "" : value.empty() ? visit->refusedText : visit->doneText;
        // The script puts the reply to its POST into the open page, so bare text is enough; a GET
        // with fields in its query needs the whole page around it.
        const std::string body = request.getMethod() == HTTPRequest::HTTP_POST ? text : formatString(page, text);
        response.setContentType("text/html; charset=utf-8");
        response.set("Cache-Control", "no-store");
        response.sendBuffer(body.data(), body.size());
        // Kept last: if sending throws, no value is stored and the loop goes on listening.
        if (!fields.empty())
            visit->value = value;
    }

private:
    bool isExpected(const HTMLForm& fields, const std::string& value) const
    {
        const auto isThere = [&](const auto& field) { return fields.get(field.first, "") == field.second; };
        // The state must match even for a refusal; the expected fields are only asked for along
        // with a value.
        return fields.get("state", "") == visit->state &&
               (value.empty() || std::ranges::all_of(visit->expected, isThere));
    }

    const std::shared_ptr<LoginVisit> visit;
};

class LoginPages : public HTTPRequestHandlerFactory
{
public:
    explicit LoginPages(std::shared_ptr<LoginVisit> visit) : visit(std::move(visit)) {}
    HTTPRequestHandler* createRequestHandler(const HTTPServerRequest&) override { return new LoginPage(visit); }

private:
    const std::shared_ptr<LoginVisit> visit;
};

// One visitor after the other, which needs no further threads. Browsers also open connections on which they never say
// anything.
void answerBrowser(const std::shared_ptr<LoginVisit>& visit, std::chrono::steady_clock::time_point end)
{
    constexpr std::chrono::microseconds pause(50'000);
    const HTTPRequestHandlerFactory::Ptr pages = new LoginPages(visit);
    HTTPServerParams::Ptr manners = new HTTPServerParams;
    // A connection kept open would hold the only thread, so each one answers a single request and
    // is dropped after a second of silence.
    manners->setKeepAlive(false);
    manners->setTimeout(Poco::Timespan(1, 0));
    while (!visit->value && !visit->isGivenUp && std::chrono::steady_clock::now() < end)
    {
        try
        {
            // The short poll lets the loop look at isGivenUp and the end time every 50 ms while
            // nobody connects.
            if (visit->socket.poll(Poco::Timespan(pause.count()), Socket::SELECT_READ))
                HTTPServerConnection(visit->socket.acceptConnection(), manners, pages).run();
        }
        catch (const Poco::Exception&)
        {
            std::this_thread::sleep_for(pause);    // the visitor has gone, or there are no connections left
        }
    }
}

std::string makeState()
{
    std::random_device random;
    return formatString("%08x%08x%08x%08x", random(), random(), random(), random());
}
}

BrowserLogin::BrowserLogin() : state(makeState())
{
    try
    {
        visit = std::make_shared<LoginVisit>();
        // Port 0 lets the system pick a free one, which address() then reports.
        visit->socket = ServerSocket(SocketAddress("127.0.0.1", 0));
        address = "http://" + visit->socket.address().toString() + path;
    }
    catch (const Poco::Exception&)
    {
        visit.reset();
    }
}

BrowserLogin::~BrowserLogin()
{
    if (visit)
        visit->isGivenUp = true;
}

bool BrowserLogin::wait(const std::string& wanted, const Fields& expected, const Listener& done,
                        std::chrono::milliseconds limit)
{
    if (!visit)
        return false;

    // One wait per object: value stays set after a success, and these fields have no lock once the
    // thread runs.
    visit->state = state;
    visit->wanted = wanted;
    visit->expected = expected;
    visit->doneText = localizedText("LOGIN_DONE");
    visit->refusedText = localizedText("LOGIN_REFUSED");

    return runInBackground(
        [visit = visit, done, end = std::chrono::steady_clock::now() + limit]
        {
            answerBrowser(visit, end);
            if (!visit->isGivenUp)
                runOnMainThread([done, value = visit->value] { done(value); });
        });
}

#include "platform/BrowserLogin.h"

#include "core/LocalizedText.h"
#include "core/MainThread.h"
#include "core/Strings.h"

#include <Poco/Exception.h>
#include <Poco/Net/HTMLForm.h>
#include <Poco/Net/HTTPRequestHandler.h>
#include <Poco/Net/HTTPRequestHandlerFactory.h>
#include <Poco/Net/HTTPServer.h>
#include <Poco/Net/HTTPServerRequest.h>
#include <Poco/Net/HTTPServerResponse.h>
#include <algorithm>
#include <condition_variable>
#include <mutex>
#include <optional>
#include <random>

using namespace Poco::Net;

// What the one who waits and the one who answers the browser share.
struct LoginVisit
{
    ServerSocket socket;
    std::string state, wanted;
    BrowserLogin::Fields expected;
    std::string doneText, refusedText;

    std::mutex lock;
    std::condition_variable ended;
    std::optional<std::string> value;
    bool isGivenUp = false;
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
        if (address.substr(0, address.find('?')) != path || (!fields.empty() && !isExpected(fields, value)))
        {
            response.setStatusAndReason(HTTPResponse::HTTP_NOT_FOUND);
            response.sendBuffer("", 0);
            return;
        }

        const std::string text = fields.empty() ? "" : value.empty() ? visit->refusedText : visit->doneText;
        const std::string body = request.getMethod() == HTTPRequest::HTTP_POST ? text : formatString(page, text);
        response.setContentType("text/html; charset=utf-8");
        response.set("Cache-Control", "no-store");
        response.sendBuffer(body.data(), body.size());
        if (!fields.empty())
            end(value);
    }

private:
    bool isExpected(const HTMLForm& fields, const std::string& value) const
    {
        const auto isThere = [&](const auto& field) { return fields.get(field.first, "") == field.second; };
        return fields.get("state", "") == visit->state &&
               (value.empty() || std::ranges::all_of(visit->expected, isThere));
    }

    void end(const std::string& value)
    {
        const std::lock_guard guard(visit->lock);
        visit->value = value;
        visit->ended.notify_all();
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
    if (!visit)
        return;
    const std::lock_guard guard(visit->lock);
    visit->isGivenUp = true;
    visit->ended.notify_all();
}

void BrowserLogin::wait(const std::string& wanted, const Fields& expected, const Listener& done,
                        std::chrono::milliseconds limit)
{
    if (!visit)
        return runOnMainThread([done] { done(""); });

    visit->state = state;
    visit->wanted = wanted;
    visit->expected = expected;
    visit->doneText = localizedText("LOGIN_DONE");
    visit->refusedText = localizedText("LOGIN_REFUSED");

    const auto work = [visit = visit, done, limit]
    {
        HTTPServer server(new LoginPages(visit), visit->socket, new HTTPServerParams);
        server.start();
        std::unique_lock guard(visit->lock);
        visit->ended.wait_for(guard, limit, [&] { return visit->value || visit->isGivenUp; });
        if (!visit->isGivenUp)
            runOnMainThread([done, value = visit->value] { done(value); });
    };
    if (!runInBackground(work))
        runOnMainThread([done] { done(""); });
}

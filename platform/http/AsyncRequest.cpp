/*
 * Sends a request from a background thread and tells its listener how it ended. A status from 200
 * to 299 is a success; any other, a missing reply or a thread that can't start is a failure.
 */
#include "core/MainThread.h"
#include "platform/http/ofxHttpUtils.h"

namespace
{
const std::map<int, std::string> methodNames = {{HttpGet, "GET"}, {HttpPost, "POST"}, {HttpPut, "PUT"}};
constexpr int connectionTimeout = 5;    // seconds
constexpr int replyTimeout = 90;
}

// Each request waits on a thread of its own, so that no hanging server holds up a purchase.
void makeHttpRequest(int method, const std::string& host, const std::string& path, const HttpHeaders& headers,
                     const std::string& body, ofxHttpEventListener* listener, const std::string& scheme)
{
    const HttpReply reply(listener);
    const auto work = [=]
    {
        HttpHeaders allHeaders = headers;
        // Leaves a Content-Type that the caller has given as it is.
        allHeaders.try_emplace("Content-Type", "text/plain");

        ofxHttpResponse response;
        const auto name = methodNames.find(method);
        // A method that is not in the table counts as unanswered, without anything being sent.
        const bool answered = name != methodNames.end() && performHttp(name->second, scheme + host + path, allHeaders,
                                                                       body, replyTimeout, response, connectionTimeout);
        response.url = path;
        if (!answered)
            reply.fail({418, "no reply", "", "", path});
        else if (response.status >= 200 && response.status < 300)
            reply.succeed(response);
        else
            reply.fail(response);
    };
    // The work has not run here, so nothing else would tell the listener.
    if (!runInBackground(work))
        reply.fail({418, "no thread", "", "", path});
}

/*
 * Performs a request on the calling thread and hands the outcome to a listener, and joins query
 * fields to an address.
 */
#include "platform/http/XsolloRequest.h"

void XsolloRequest::perform(const HttpReply& listener, const std::string& method, const std::string& url,
                            HttpHeaders headers, const std::string& body)
{
    constexpr int connectionTimeout = 10, replyTimeout = 30;    // seconds
    // A type that the caller has set is kept.
    if (!body.empty())
        headers.try_emplace("Content-Type", "application/octet_stream");
    ofxHttpResponse response;
    if (performHttp(method, url, headers, body, replyTimeout, response, connectionTimeout))
        listener.succeed(response);
    else
        listener.fail({-1, "Can't connect", "", "", ""});
}

std::string appendQueryFields(const std::string& address, const std::map<std::string, std::string>& fields,
                              const std::string& firstSeparator)
{
    std::string text = address;
    // The lengths are equal only before the first field: "a" with x=1, y=2 and "?" gives
    // "a?x=1&y=2".
    for (const auto& [name, value] : fields)
        text += (text.size() == address.size() ? firstSeparator : "&") + name + "=" + value;
    return text;
}

#pragma once

#include "platform/http/HttpRequest.h"

#include <map>
#include <string>

// A request that somebody's own thread executes. Any reply is a success and comes on the main thread.
class XsolloRequest : public ofxHttpEventListener
{
public:
    virtual void execute() = 0;

    // Waits for the reply, so only for threads of their own.
    static void perform(const HttpReply& listener, const std::string& method, const std::string& url,
                        HttpHeaders headers = {}, const std::string& body = "");

protected:
    const HttpReply listener{this};
};

// "&" and the fields in the order of their names, as they are. The first separator may be another.
std::string appendQueryFields(const std::string& address, const std::map<std::string, std::string>& fields,
                              const std::string& firstSeparator = "&");

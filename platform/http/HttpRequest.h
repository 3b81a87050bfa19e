#pragma once

#include "platform/http/ofxHttpEventListener.h"

#include <map>
#include <string>

using HttpHeaders = std::map<std::string, std::string>;

// Waits for the answer, so only for threads of their own, and no longer than the time given for all of it. False: no
// reply, or one that is not whole, or the ofxThread that waits was told to stop, or a header that would be two, or a
// plain "http://" address beyond this machine.
// Redirects are not followed; the certificate of an "https://" server is checked.
bool performHttp(const std::string& method, const std::string& url, const HttpHeaders& headers, const std::string& body,
                 int timeoutSeconds, ofxHttpResponse& response, int connectionTimeoutSeconds = 0);    // 0: the same

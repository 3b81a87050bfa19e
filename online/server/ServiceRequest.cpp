#include "online/server/ServiceRequest.h"

void requestService(int method, const std::string& address, const std::string& path, const HttpHeaders& headers,
                    const std::string& body, ofxHttpEventListener* listener)
{
    const std::size_t host = address.find("://") + 3;
    makeHttpRequest(method, address.substr(host), path, headers, body, listener, address.substr(0, host));
}

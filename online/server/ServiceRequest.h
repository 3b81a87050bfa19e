#pragma once

#include "platform/http/ofxHttpUtils.h"

#include <string>

// makeHttpRequest for a service whose address also gives the scheme and perhaps a port: "https://api.example".
void requestService(int method, const std::string& address, const std::string& path, const HttpHeaders& headers,
                    const std::string& body, ofxHttpEventListener* listener);

#pragma once

#include "core/Published.h"
#include "core/ofxThread.h"
#include "platform/http/HttpRequest.h"

#include <deque>
#include <mutex>
#include <string>
#include <utility>
#include <vector>

enum HttpMethod
{
    HttpGet = 1,
    HttpPost = 2,
    HttpPut = 8
};

struct ofxHttpForm
{
    std::string name;
    int method = 0;    // HttpPost; anything else is GET
    std::vector<std::string> fieldNames, fieldValues;
    std::string action;                          // URL
    ofxHttpEventListener* listener = nullptr;    // not owned
    void addFormField(const std::string& name, const std::string& value);
};

// Sends forms one after the other, beside the game. Any reply is a success, whatever its status; no reply is a failure
// with status 400 and the reason "time out ".
class HttpFormQueue : public ofxThread
{
public:
    ~HttpFormQueue() override;
    void addForm(const ofxHttpForm& form);                                  // a copy joins the queue
    void addUrl(const std::string& url, ofxHttpEventListener* listener);    // a GET form with name and action = url
    void setVerbose(bool on);

protected:
    void threadedFunction() override;

private:
    void send(const ofxHttpForm& form, const HttpReply& reply);

    std::mutex lock;
    std::deque<std::pair<ofxHttpForm, HttpReply>> forms;
    bool verbose = false;
};

// The game's, for all who need none of their own.
class ofxHttpUtils : public HttpFormQueue
{
public:
    static ofxHttpUtils& instance() { return *Published<ofxHttpUtils>::get(); }

private:
    Published<ofxHttpUtils> published{this};
};

// Sends one request beside all others. Status 200 to 299 is a success, all else a failure, with status 418 when there
// was no reply. The response's URL is the path.
void makeHttpRequest(int method, const std::string& host, const std::string& path, const HttpHeaders& headers,
                     const std::string& body, ofxHttpEventListener* listener, const std::string& scheme = "http://");

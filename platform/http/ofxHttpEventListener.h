#pragma once

#include <memory>
#include <string>

struct ofxHttpResponse
{
    int status = 0;
    std::string reason, body, contentType, url;
};

// Hears what came of a request: on the main thread, at the start of a frame. It may delete itself in the call.
class ofxHttpEventListener
{
public:
    ofxHttpEventListener() = default;
    ofxHttpEventListener(const ofxHttpEventListener&) : ofxHttpEventListener() {}    // a copy waits for nothing
    ofxHttpEventListener& operator=(const ofxHttpEventListener&) { return *this; }
    virtual ~ofxHttpEventListener() = default;    // replies still to come are dropped
    virtual void onSuccess(const ofxHttpResponse&) {}
    virtual void onFailure(const ofxHttpResponse& response) = 0;

private:
    friend class HttpReply;
    const std::shared_ptr<ofxHttpEventListener> link{this, [](ofxHttpEventListener*) {}};
};

// The way of a reply from the thread that waited for it to the listener, as long as there is one.
class HttpReply
{
public:
    explicit HttpReply(ofxHttpEventListener* listener);    // main thread; the rest any thread
    void succeed(const ofxHttpResponse& response) const;
    void fail(const ofxHttpResponse& response) const;

private:
    void send(void (ofxHttpEventListener::*answer)(const ofxHttpResponse&), const ofxHttpResponse& response) const;

    std::weak_ptr<ofxHttpEventListener> listener;
};

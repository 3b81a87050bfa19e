#pragma once

#include "platform/http/ofxHttpEventListener.h"
#include "shop/payment/LastingThread.h"

#include <map>
#include <string>

// Asks the game server the same question again and again. The thread only waits for the server: replies come on the
// main thread, as onSuccess, and a question without a reply is asked again after the pause.
class ServerPoll : public LastingThread, public ofxHttpEventListener
{
protected:
    virtual std::string getAddress() const = 0;    // called on the thread, as is the next
    virtual int getPause() const = 0;              // milliseconds
    void threadedFunction() override;
    void onFailure(const ofxHttpResponse&) override {}

private:
    const HttpReply reply{this};
};

std::map<std::string, std::string> paymentPollFields();    // who asks

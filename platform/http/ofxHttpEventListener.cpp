/*
 * Takes the outcome of a request to the main thread and drops it there if the listener has gone.
 */
#include "platform/http/ofxHttpEventListener.h"

#include "core/MainThread.h"

HttpReply::HttpReply(ofxHttpEventListener* target)
{
    if (target)
        listener = target->link;
}

void HttpReply::succeed(const ofxHttpResponse& response) const
{
    send(&ofxHttpEventListener::onSuccess, response);
}

void HttpReply::fail(const ofxHttpResponse& response) const
{
    send(&ofxHttpEventListener::onFailure, response);
}

void HttpReply::send(void (ofxHttpEventListener::*answer)(const ofxHttpResponse&),
                     const ofxHttpResponse& response) const
{
    // Captures copies, since the reply and the response may be gone when this runs.
    runOnMainThread(
        [listener = listener, answer, response]
        {
            // The link owns nothing, so this only holds while listeners are destroyed on the main
            // thread.
            if (ofxHttpEventListener* const waiting = listener.lock().get())
                (waiting->*answer)(response);
        });
}

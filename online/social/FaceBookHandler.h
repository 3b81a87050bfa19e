/*
 * Joins the steps of a social request with the listener for HTTP replies, so that one object sends
 * the request and reads its answer. The command of the current request decides how a reply is
 * understood.
 */
#pragma once

#include "online/social/SocialHandler.h"
#include "platform/http/ofxHttpUtils.h"

// Posts, scores and questions to Facebook, as the player who is logged in there.
class FaceBookHandler : public SocialHandler, public ofxHttpEventListener
{
public:
    bool isAvailable() const override;
    bool isConnected() const override;
    std::string getUserId() const override;
    void disconnect(SocialRequestCallback callback = nullptr) override;

    void perform() override;
    void onAuthorized() override;
    void onAuthorizationFailed() override;
    void onSuccess(const ofxHttpResponse& response) override;
    void onFailure(const ofxHttpResponse& response) override;

protected:
    void share() override;
    void connect() override;

private:
    void postAction();
    void checkLike();
    void receiveLike(const ofxHttpResponse& response);
    // Without the token the question is asked as nobody in particular, as for whether a page
    // exists.
    void send(const std::string& path, ofxHttpForm fields, bool withToken = true);
    void failWith(const std::string& text);
};

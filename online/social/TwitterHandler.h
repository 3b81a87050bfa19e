#pragma once

#include "online/social/SocialHandler.h"
#include "platform/http/ofxHttpEventListener.h"

#include <map>
#include <string>

// Posts to Twitter, and follows the game's account there, as the player who is logged in.
class TwitterHandler : public SocialHandler, public ofxHttpEventListener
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
    void checkFollow();
    void follow();
    void enableNotifications();
    void onRequestToken(const std::string& body);
    void onAccessToken(const std::string& body);
    void onFollowCheck(const std::string& body);
    void onFollowed(const std::string& body);
    void onNotificationsEnabled(const std::string& body);
    void openTwitterAuthentication();
    void completeIfCommand(const std::string& command);    // else the command that the login was for is carried out
    void loginFailed();

    using Parameters = std::map<std::string, std::string>;
    void send(int method, const std::string& path, const Parameters& parameters = {});
};

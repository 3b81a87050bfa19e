#pragma once

#include "core/Device.h"
#include "core/Factory.h"
#include "core/JsonDocument.h"
#include "platform/http/ofxHttpEventListener.h"

#include <cstddef>
#include <functional>
#include <memory>
#include <string>

constexpr std::size_t longestLogin = 10'000;    // it is kept among the settings, which leave no room for any length

// Something to do at a social network: log in, post, ask whether the player likes a page.
struct SocialRequest
{
    std::string network;    // "facebook", "twitter"
    std::string text;       // a post's text, or what the command needs
    std::string picture;    // of a post; an address, as is the next
    std::string link;
    std::string command;    // "connect", "share"...
    std::string result;     // a score to send, or the answer: "true", "false"
    std::string tag;        // the caller's own, left alone

    static SocialRequest shareText(const std::string& network, const std::string& text);
    static SocialRequest shareLink(const std::string& network, const std::string& text, const std::string& picture,
                                   const std::string& link);
    void set(const std::string& network, const std::string& command, const std::string& text, const std::string& link);
};

// The text says what failed: "connect_fail"... "disconnected" is no failure: the login was dropped.
using SocialRequestCallback = std::function<void(const SocialRequest& request, bool failed, const std::string& text)>;

// Carries out one request at its network. Each network derives from it.
class SocialHandler : public im::FactoryObject, public LoginClient
{
public:
    void setRequest(const SocialRequest& request, SocialRequestCallback callback = nullptr);
    const SocialRequest& getRequest() const { return request; }

    virtual bool isAvailable() const = 0;    // whether the network's service is set up
    virtual bool isConnected() const = 0;    // whether a login is stored
    virtual std::string getUserId() const = 0;
    virtual void disconnect(SocialRequestCallback callback = nullptr) = 0;    // forgets the login

    virtual void perform();    // called by the queue; ends with finish(), sooner or later
    bool wantsLogin() const;
    bool isLoginOpen() const { return loginOpen; }    // a page that the player may have closed
    void fail(const std::string& text);
    void giveUp() { disconnect(callback); }
    void onLoginForgotten() override;
    void onLoginImpossible() override;
    JsonDocument& getLoginState() override { return loginState; }

protected:
    virtual void share() = 0;
    virtual void connect() = 0;
    void succeed(const std::string& text = "");    // tells the caller
    void finishWithoutLogin();
    void finish();                                            // the next request's turn; call it last
    static bool isAnswer(const ofxHttpResponse& response);    // and not whatever stands between us and the network
    void logIn(void (Device::*authorize)(LoginClient* client));

    SocialRequest request;
    SocialRequestCallback callback;
    JsonDocument loginState;
    bool loginOpen = false;
};

std::unique_ptr<SocialHandler>
createSocialHandler(const std::string& network);    // null where there is no such service
bool isSocialNetworkLoggedIn(const std::string& network);
std::string getSocialNetworkUser(const std::string& network);    // the player's id there, "" when it isn't known
void disconnectSocialNetwork(const std::string& network);

// Both wait for their turn. Nothing happens where there is no such service.
void sendSocialRequest(const SocialRequest& request, SocialRequestCallback callback = nullptr);
void connectSocialNetwork(const std::string& network, SocialRequestCallback callback = nullptr);

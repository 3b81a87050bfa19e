#pragma once

#include "online/social/SocialHandlerQueue.h"

// For tests: a network that the player is logged in to. It answers when the test likes.
struct FakeNetwork : SocialHandler
{
    bool isAvailable() const override { return true; }
    bool isConnected() const override { return true; }
    std::string getUserId() const override { return ""; }
    void disconnect(SocialRequestCallback) override {}
    void share() override {}
    void connect() override {}
    void onAuthorized() override {}
    void onAuthorizationFailed() override {}
    void perform() override
    {
        asked = request;
        request.result = "true";
        agree = [request = request, callback = callback] { callback(request, false, ""); };
    }

    inline static SocialRequest asked;
    inline static std::function<void()> agree;
};

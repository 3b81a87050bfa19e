#pragma once

#include "core/Config.h"
#include "core/Paths.h"
#include "platform/http/ofxHttpUtils.h"

#include <string>

extern const char* const facebookTokenKey;    // the login, in the player's settings
extern const char* const facebookUserKey;     // and whose it is there

std::string getFacebookAddress(const std::string& path);
void announceFacebook(const std::string& event);

// Waits for a reply about the login of who plays now, and is gone.
class FacebookLoginListener : public ofxHttpEventListener
{
protected:
    bool isLoginCurrent() const;    // and not that of the player before, or one that the player has left

private:
    const std::string folder = getSaveFolder();    // of who has logged in
    const std::string token = config().getString(facebookTokenKey);
};

// After each login asks who the player is.
class FBUserIdSaver : public FacebookLoginListener
{
public:
    static void request();
    void onSuccess(const ofxHttpResponse& response) override;
    void onFailure(const ofxHttpResponse& response) override;
};

// And exchanges the login, which holds for some hours, for one that holds for months.
class FBExtendListener : public FacebookLoginListener
{
public:
    static void request();
    void onSuccess(const ofxHttpResponse& response) override;
    void onFailure(const ofxHttpResponse& response) override;
};

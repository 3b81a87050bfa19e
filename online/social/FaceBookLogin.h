#pragma once

#include "core/Paths.h"
#include "platform/http/ofxHttpUtils.h"

#include <string>

extern const char* const facebookTokenKey;    // the login, in the player's settings
extern const char* const facebookUserKey;     // and whose it is there

ofxHttpUtils& facebookPoster();
std::string getFacebookAddress(const std::string& path);
void announceFacebook(const std::string& event);

// After each login asks who the player is. Waits for one reply and is gone.
class FBUserIdSaver : public ofxHttpEventListener
{
public:
    static void request();
    void onSuccess(const ofxHttpResponse& response) override;
    void onFailure(const ofxHttpResponse& response) override;

protected:
    bool isForWhoPlays() const;    // and not for the player before

private:
    const std::string folder = getSaveFolder();    // of who has logged in
};

// And exchanges the login, which holds for some hours, for one that holds for months.
class FBExtendListener : public FBUserIdSaver
{
public:
    static void request();
    void onSuccess(const ofxHttpResponse& response) override;
    void onFailure(const ofxHttpResponse& response) override;
};

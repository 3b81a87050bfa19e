/*
 * Asks Facebook who has logged in and trades the stored token for another one. Each request() puts
 * a form on the Facebook queue together with a listener made by new, which announces its outcome
 * as an event and then deletes itself. The listener base notes the save folder and the token when
 * it is made, and a reply is stored only while both are unchanged.
 */
#include "online/social/FaceBookLogin.h"

#include "core/Config.h"
#include "core/EventDispatcher.h"
#include "core/JsonDocument.h"
#include "core/Services.h"
#include "online/social/SocialHandlerQueue.h"

#include <algorithm>
#include <cctype>

const char* const facebookTokenKey = "social_net_FaceBookToken";
const char* const facebookUserKey = "social_net_FaceBookUser";

namespace
{
// It becomes part of an address in the cloud.
bool isUserId(const std::string& text)
{
    // The parameter is an unsigned char because std::isalnum() is undefined for negative values,
    // which a plain char can have.
    return !text.empty() && text.size() <= longestLogin &&
           std::ranges::all_of(text, [](unsigned char c) { return std::isalnum(c); });
}
}

std::string getFacebookAddress(const std::string& path)
{
    return joinPath(getService("facebook_address"), path);
}

void announceFacebook(const std::string& event)
{
    sendTextEvent(event, nullptr, "facebook");
}

bool FacebookLoginListener::isLoginCurrent() const
{
    // An exchange that stores a new token also ends the currency of every listener made before it.
    // An id that arrives after that is dropped, so the id has to be answered first.
    return getSaveFolder() == folder && config().getString(facebookTokenKey) == token;
}

void FBUserIdSaver::request()
{
    ofxHttpForm form;
    form.action = getFacebookAddress("me");
    form.addFormField("access_token", config().getString(facebookTokenKey));
    form.listener = new FBUserIdSaver;
    getSocialQueue()->facebook.addForm(form);
}

void FBUserIdSaver::onSuccess(const ofxHttpResponse& response)
{
    const std::string user = JsonDocument(response.body).child("id").asString();
    // onFailure() deletes this object, so nothing may touch a member after the call; hence the
    // return.
    if (response.status != 200 || !isUserId(user) || !isLoginCurrent())
        return onFailure(response);

    config().setString(facebookUserKey, user);
    announceFacebook("event_social_net_id_received_success");
    delete this;
}

void FBUserIdSaver::onFailure(const ofxHttpResponse&)
{
    announceFacebook("event_social_net_id_received_fail");
    delete this;
}

void FBExtendListener::request()
{
    const std::string token = config().getString(facebookTokenKey);
    ofxHttpForm form;
    form.method = HttpPost;
    form.action = getFacebookAddress("oauth/access_token");
    form.addFormField("access_token", token);
    form.addFormField("grant_type", "fb_exchange_token");
    form.addFormField("client_id", getSettingOrService("social_net_facebook_account_id", "facebook_account_id"));
    form.addFormField("client_secret", getService("facebook_secret"));
    form.addFormField("fb_exchange_token", token);
    form.listener = new FBExtendListener;
    getSocialQueue()->facebook.addForm(form);
}

void FBExtendListener::onSuccess(const ofxHttpResponse& response)
{
    if (response.status != 200 || !isLoginCurrent())
        return onFailure(response);

    const std::string token = JsonDocument(response.body).child("access_token").asString();
    // An empty or overlong token leaves the stored one in place, and the success event is sent all
    // the same.
    if (!token.empty() && token.size() <= longestLogin)
        config().setString(facebookTokenKey, token);
    announceFacebook("event_social_net_extension_success");
    delete this;
}

void FBExtendListener::onFailure(const ofxHttpResponse&)
{
    announceFacebook("event_social_net_extension_fail");
    delete this;
}

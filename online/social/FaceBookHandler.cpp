/*
 * Carries out the current social request at Facebook. perform() picks the step by the request's
 * command, send() adds the stored token and hands the form to the Facebook queue, and the reply
 * comes to onSuccess() or onFailure(), which report the outcome and finish the request. A share
 * without a valid login stays open instead: the login leads to onAuthorized(), which runs
 * perform() again. The token in the config is what counts as being connected, for all the steps
 * here.
 */
#include "online/social/FaceBookHandler.h"

#include "core/Clock.h"
#include "core/Config.h"
#include "core/EventDispatcher.h"
#include "core/Services.h"
#include "core/Url.h"
#include "online/social/FaceBookLogin.h"
#include "online/social/SocialHandlerQueue.h"
#include "ui/Screens.h"

namespace
{
constexpr int expiredToken = 2500;    // Facebook's code for it

void announceFailure()
{
    announceFacebook("event_social_net_connection_fail");
    announceFacebook("event_social_net_id_received_fail");
}

bool isTokenRefused(const ofxHttpResponse& response)
{
    return JsonDocument(response.body).child("error").child("code").asInt() == expiredToken;
}
}

bool FaceBookHandler::isAvailable() const
{
    return hasFacebookService();
}

bool FaceBookHandler::isConnected() const
{
    // Only the presence of a token is checked; whether Facebook still takes it shows when a
    // request is refused.
    return !config().getString(facebookTokenKey).empty();
}

std::string FaceBookHandler::getUserId() const
{
    return config().getString(facebookUserKey);
}

// Requests

void FaceBookHandler::perform()
{
    if (request.command == "check_like")
        checkLike();
    else if (request.command != "opengraph" && request.command != "score")
        SocialHandler::perform();
    else if (!isConnected())
        finish();    // news of the game alone are no reason to ask for a login
    else if (request.command == "opengraph")
        postAction();
    else
    {
        ofxHttpForm form;
        form.addFormField("score", request.result);
        send("me/scores", form);
    }
}

void FaceBookHandler::connect()
{
    if (isConnected())
        finish();
    else
        logIn(&Device::authorizeFacebook);
}

void FaceBookHandler::share()
{
    if (!isConnected())
        return logIn(&Device::authorizeFacebook);    // and then here again

    ofxHttpForm form;
    form.addFormField("message", urlEncode(request.text));
    form.addFormField("picture", urlEncode(request.picture));
    form.addFormField("link", urlEncode(request.link));
    send("me/feed", form);
}

void FaceBookHandler::postAction()
{
    // The text is JSON: {"action": "a", "params": {"b": "c"}} is sent to "me/a" with the field b
    // set to "c". Without an action nothing is sent.
    const JsonDocument document(request.text);
    const std::string action = document.child("action").asString();
    if (action.empty())
        return finish();

    ofxHttpForm form;
    for (const JsonNodeRef parameter : document.child("params").children())
        form.addFormField(parameter.name(), urlEncode(parameter.asString()));
    send("me/" + action, form);
}

void FaceBookHandler::checkLike()
{
    if (request.text.empty())
        send(request.link, {}, false);    // whether there is such a page
    else
        send("me/likes/" + request.text, {});
}

void FaceBookHandler::send(const std::string& path, ofxHttpForm form, bool withToken)
{
    form.action = getFacebookAddress(path);
    form.listener = this;
    if (withToken)
        form.addFormField("access_token", config().getString(facebookTokenKey));
    getSocialQueue()->facebook.addForm(form);
}

// Login

void FaceBookHandler::onAuthorized()
{
    loginOpen = false;
    announceFacebook("event_social_net_connection_success");
    FBUserIdSaver::request();
    FBExtendListener::request();
    // Any other command was only held up by the login and starts again here, whereas for "connect"
    // the login was the whole job.
    if (request.command != "connect")
        return perform();
    succeed();
    finish();
}

void FaceBookHandler::onAuthorizationFailed()
{
    announceFailure();
    giveUp();
    finishWithoutLogin();
}

void FaceBookHandler::disconnect(SocialRequestCallback newCallback)
{
    SocialRequest disconnection;
    disconnection.set("facebook", "disconnect", "", "");
    setRequest(disconnection, std::move(newCallback));
    // This check needs the old token, so it has to come before the token is cleared.
    if (isConnected())    // whoever only thinks twice hasn't left
        config().setInt("facebook_last_logout", static_cast<uint32_t>(currentTime()));
    config().setString(facebookTokenKey, "");
    config().setString(facebookUserKey, "");
    succeed("disconnected");
}

// Replies

void FaceBookHandler::onSuccess(const ofxHttpResponse& response)
{
    // A page check takes a reply of any status, since a page that isn't found is an answer too. A
    // like check is read only with status 200 and otherwise goes on to the common handling below.
    const bool isPageCheck = request.command == "check_like" && request.text.empty();
    if (isPageCheck || (request.command == "check_like" && response.status == 200))
        return receiveLike(response);
    // Statuses 400 to 499 go the way of a failed request, so that a share refused for its token
    // leads to a new login.
    if (response.status / 100 == 4)
        return onFailure(response);
    if (response.status != 200 || !isAnswer(response))
    {
        announceFailure();
        if (request.command == "share")
            showMessageBox(nullptr, 0, "FACEBOOK_SENT_FAIL", "DISMISS");
        return failWith("some error");
    }

    succeed();
    if (request.command == "share")
    {
        showMessageBox(nullptr, 0, "FACEBOOK_SENT_SUCCESS", "DISMISS");
        sendTextEvent("event_check_achievement", nullptr, "Follower");
    }
    finish();
}

void FaceBookHandler::receiveLike(const ofxHttpResponse& response)
{
    const JsonDocument reply(response.body);
    // An empty list is a valid answer, "false", and still counts as success. A page check fails
    // unless the reply has status 200 and a "username".
    if (!request.text.empty())
        request.result = reply.child("data").childCount() > 0 ? "true" : "false";
    else if (response.status == 200 && reply.child("username"))
        request.result = "true";
    else
        return failWith("invalid link");
    succeed();
    finish();
}

void FaceBookHandler::onFailure(const ofxHttpResponse& response)
{
    if (request.command == "share")
    {
        // The request is neither failed nor finished here, so that it is still there to be shared
        // again after the login.
        if (isTokenRefused(response))
            return logIn(&Device::authorizeFacebook);
        showMessageBox(nullptr, 0, "FACEBOOK_SENT_FAIL", "DISMISS");
    }
    announceFailure();
    failWith(response.reason);
}

void FaceBookHandler::failWith(const std::string& text)
{
    fail(text);
    finish();
}

#include "online/social/TwitterHandler.h"

#include "core/Config.h"
#include "core/EventDispatcher.h"
#include "core/Services.h"
#include "core/Url.h"
#include "online/server/ServiceRequest.h"
#include "online/social/OAuth.h"
#include "ui/Screens.h"

#include <utility>
#include <vector>

namespace
{
const std::string network = "twitter";
const std::string tokenKey = "social_net_TwitterToken";    // of the request while the player logs in, then the login
const std::string secretKey = "social_net_TwitterSecret";
const std::string userKey = "social_net_TwitterUser";
const std::string userNameKey = "social_net_TwitterUserName";

void clearTwitterKeys()
{
    for (const std::string& key : {tokenKey, secretKey, userKey, userNameKey})
        config().setString(key, "");
}

// Of the game's own account: the end of its address.
std::string twitterAccountName()
{
    const std::string account = config().getString("social_net_twitter_account");
    const std::size_t slash = account.rfind('/');
    return slash == std::string::npos ? "" : account.substr(slash + 1);
}

// Of "a=1&b=2"; "" when it isn't there, or is too long for the settings.
std::string findField(const std::string& body, const std::string& name)
{
    const std::string fields = "&" + body, start = "&" + name + "=";
    const std::size_t found = fields.find(start);
    if (found == std::string::npos)
        return "";
    const std::size_t value = found + start.size();
    const std::string text = fields.substr(value, fields.find('&', value) - value);
    return text.size() <= longestLogin ? text : "";
}

std::string answer(bool isTrue)
{
    return isTrue ? "true" : "false";
}
}

bool TwitterHandler::isAvailable() const
{
    return hasTwitterService();
}

bool TwitterHandler::isConnected() const
{
    return !config().getString(tokenKey).empty() && !config().getString(userKey).empty();
}

std::string TwitterHandler::getUserId() const
{
    return config().getString(userKey);
}

// Requests. Without a login they begin with one, and are carried out after it.

void TwitterHandler::perform()
{
    if (request.command == "check_follow")
        checkFollow();
    else if (request.command == "follow")
        follow();
    else if (request.command == "enable_device_notification")
        enableNotifications();
    else
        SocialHandler::perform();
}

void TwitterHandler::share()
{
    if (!isConnected())
        return connect();
    send(HttpPost, "/1.1/statuses/update.json",
         {{"include_entities", "true"}, {"status", request.text + " " + request.link}});
}

void TwitterHandler::checkFollow()
{
    if (!isConnected())
        return connect();
    send(HttpGet, "/1.1/friendships/lookup.json", {{"screen_name", twitterAccountName()}});
}

void TwitterHandler::follow()
{
    if (!isConnected())
        return connect();
    send(HttpPost, "/1.1/friendships/create.json", {{"follow", "true"}, {"screen_name", twitterAccountName()}});
}

void TwitterHandler::enableNotifications()
{
    if (!isConnected())
        return connect();
    send(HttpPost, "/1.1/friendships/update.json", {{"device", "true"}, {"screen_name", twitterAccountName()}});
}

void TwitterHandler::send(int method, const std::string& path, const Parameters& parameters)
{
    const std::string address = getService("twitter_address");
    const OAuthKeys keys = {getService("twitter_key"), getService("twitter_secret"), config().getString(tokenKey),
                            config().getString(secretKey)};
    OAuthParameters protocol;
    if (path == "/oauth/request_token")
        protocol["oauth_callback"] = loginState.child("end_point").asString();

    const HttpHeaders headers = {{"Authorization", buildOAuthHeader(method == HttpPost ? "POST" : "GET", address + path,
                                                                    keys, protocol, parameters)},
                                 {"Content-Type", "application/x-www-form-urlencoded"}};
    const std::string fields = joinUrlEncodedParams("&", "", parameters, "=");
    if (method == HttpPost)
        requestService(method, address, path, headers, fields, this);
    else
        requestService(method, address, path + "?" + fields, headers, "", this);
}

// Login

void TwitterHandler::connect()
{
    if (isConnected())
    {
        succeed();
        return finish();
    }
    clearTwitterKeys();
    loginState.getOrCreateChild("end_point", JsonString).setString(Device::instance()->openLoginAddress());
    send(HttpPost, "/oauth/request_token");
}

void TwitterHandler::onRequestToken(const std::string& body)
{
    const std::string token = findField(body, "oauth_token");
    if (token.empty())
        return loginFailed();
    config().setString(tokenKey, token);
    config().setString(secretKey, findField(body, "oauth_token_secret"));
    openTwitterAuthentication();
}

void TwitterHandler::openTwitterAuthentication()
{
    const std::string page =
        getService("twitter_address") + "/oauth/authenticate?oauth_token=" + config().getString(tokenKey);
    loginState.getOrCreateChild("url", JsonString).setString(page);
    logIn(&Device::authorizeTwitter);
}

void TwitterHandler::onAuthorized()
{
    loginOpen = false;
    const std::string verifier = loginState.child("oauth_verifier").asString();
    send(HttpPost, "/oauth/access_token", {{"oauth_verifier", verifier}});
    if (request.command == "connect")
        succeed();    // a post isn't made yet
}

void TwitterHandler::onAccessToken(const std::string& body)
{
    const std::pair<std::string, std::string> fields[] = {{tokenKey, findField(body, "oauth_token")},
                                                          {secretKey, findField(body, "oauth_token_secret")},
                                                          {userKey, findField(body, "user_id")},
                                                          {userNameKey, findField(body, "screen_name")}};
    for (const auto& [key, value] : fields)
        config().setString(key, value);
    if (!isConnected())
        return loginFailed();
    sendTextEvent("event_social_net_connection_success", nullptr, network);
    completeIfCommand("connect");
}

void TwitterHandler::onAuthorizationFailed()
{
    sendTextEvent("event_social_net_connection_fail", nullptr, network);
    fail("connect_fail");
    finishWithoutLogin();
}

void TwitterHandler::loginFailed()
{
    clearTwitterKeys();
    onFailure({});
}

void TwitterHandler::disconnect(SocialRequestCallback newCallback)
{
    SocialRequest disconnection;
    disconnection.set(network, "disconnect", "", "");
    setRequest(disconnection, std::move(newCallback));
    clearTwitterKeys();
    succeed("disconnected");
}

// Replies

void TwitterHandler::onSuccess(const ofxHttpResponse& response)
{
    using Reader = void (TwitterHandler::*)(const std::string& body);
    static const std::vector<std::pair<std::string, Reader>> readers = {
        {"/oauth/request_token", &TwitterHandler::onRequestToken},
        {"/oauth/access_token", &TwitterHandler::onAccessToken},
        {"/1.1/friendships/lookup.json", &TwitterHandler::onFollowCheck},
        {"/1.1/friendships/create.json", &TwitterHandler::onFollowed},
        {"/1.1/friendships/update.json", &TwitterHandler::onNotificationsEnabled},
    };
    for (const auto& [path, reader] : readers)
    {
        if (response.url.starts_with(path))
            return (this->*reader)(response.body);
    }

    if (!isAnswer(response))
        return onFailure(response);
    if (callback)
        succeed();
    else
        showMessageBox(nullptr, 0, "TWITTER_SENT_SUCCESS", "DISMISS");
    finish();
}

void TwitterHandler::onFollowCheck(const std::string& body)
{
    const JsonDocument reply(body);
    request.result = answer(reply.child("relationship").child("target").child("followed_by").asBool());
    completeIfCommand("check_follow");
}

void TwitterHandler::onFollowed(const std::string& body)
{
    request.result = answer(JsonDocument(body).child("screen_name").asString() == twitterAccountName());
    completeIfCommand("follow");
}

void TwitterHandler::onNotificationsEnabled(const std::string& body)
{
    const JsonDocument reply(body);
    const std::string name = reply.child("relationship").child("target").child("screen_name").asString();
    request.result = answer(name == twitterAccountName());
    completeIfCommand("enable_device_notification");
}

void TwitterHandler::completeIfCommand(const std::string& command)
{
    if (request.command != command)
        return perform();
    succeed();
    finish();
}

void TwitterHandler::onFailure(const ofxHttpResponse&)
{
    if (!isConnected())
        sendTextEvent("event_social_net_connection_fail", nullptr, network);
    if (request.command == "connect")
        disconnect(callback);
    showMessageBox(nullptr, 0, "TWITTER_SENT_FAIL", "DISMISS");
    fail("sent_fail");
    finish();
}

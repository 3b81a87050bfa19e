/*
 * The common part of all networks' handlers, and the functions by which the rest of the game
 * reaches them. sendSocialRequest() makes a handler for the network, gives it the request and
 * hands it to the queue, which calls perform() when its turn has come. The handler tells the
 * caller through succeed() or fail(), and separately gives up its turn with finish(). Both steps
 * are needed: without finish() the network's line stands still.
 */
#include "online/social/SocialHandler.h"

#include "online/social/SocialHandlerQueue.h"
#include "ui/Screens.h"

SocialRequest SocialRequest::shareText(const std::string& network, const std::string& text)
{
    return shareLink(network, text, "", "");
}

SocialRequest SocialRequest::shareLink(const std::string& network, const std::string& text, const std::string& picture,
                                       const std::string& link)
{
    return {network, text, picture, link, "share", "", ""};
}

void SocialRequest::set(const std::string& newNetwork, const std::string& newCommand, const std::string& newText,
                        const std::string& newLink)
{
    // The picture, result and tag keep what they had.
    network = newNetwork;
    command = newCommand;
    text = newText;
    link = newLink;
}

void SocialHandler::setRequest(const SocialRequest& newRequest, SocialRequestCallback newCallback)
{
    request = newRequest;
    callback = std::move(newCallback);
}

void SocialHandler::perform()
{
    // A command unknown here ends at once without telling the caller. A network with more commands
    // has to override this.
    if (request.command == "share")
        share();
    else if (request.command == "connect")
        connect();
    else
        finish();
}

// What the game tells by itself is no reason to ask for one.
bool SocialHandler::wantsLogin() const
{
    return request.command == "share" || request.command == "connect";
}

void SocialHandler::logIn(void (Device::*authorize)(LoginClient* client))
{
    // Set before the call, as the device may answer the login at once, from within it.
    loginOpen = true;
    (Device::instance()->*authorize)(this);
}

void SocialHandler::succeed(const std::string& text)
{
    if (callback)
        callback(request, false, text);
}

void SocialHandler::fail(const std::string& text)
{
    if (callback)
        callback(request, true, text);
}

bool SocialHandler::isAnswer(const ofxHttpResponse& response)
{
    // A page of HTML or a bare list is refused: the root must be a JSON object.
    return JsonDocument(response.body).root().type() == JsonObject;
}

void SocialHandler::onLoginForgotten()
{
    // This handler's caller is told first, then those that wait for the same login, and only then
    // does the next request run.
    giveUp();
    finishWithoutLogin();
}

void SocialHandler::onLoginImpossible()
{
    showMessageBox(nullptr, 0, "LOGIN_IMPOSSIBLE", "DISMISS");
    onLoginForgotten();
}

void SocialHandler::finishWithoutLogin()
{
    // This must come before finish(), which would otherwise start the next post in line and open
    // another login page.
    getSocialQueue()->endLogin(request.network);
    finish();
}

void SocialHandler::finish()
{
    getSocialQueue()->finish(this);
}

std::unique_ptr<SocialHandler> createSocialHandler(const std::string& network)
{
    // The handler is null for an unknown name and is dropped again if its service isn't set up, so
    // callers have just one case to check.
    std::unique_ptr<SocialHandler> handler = createObject<SocialHandler>(network);
    return handler && handler->isAvailable() ? std::move(handler) : nullptr;
}

bool isSocialNetworkLoggedIn(const std::string& network)
{
    // This handler exists only to be asked and never enters the queue.
    const auto handler = createSocialHandler(network);
    return handler && handler->isConnected();
}

std::string getSocialNetworkUser(const std::string& network)
{
    const auto handler = createSocialHandler(network);
    return handler ? handler->getUserId() : "";
}

void disconnectSocialNetwork(const std::string& network)
{
    if (const auto handler = createSocialHandler(network))
        handler->disconnect();
}

void sendSocialRequest(const SocialRequest& request, SocialRequestCallback callback)
{
    // Without a service the callback is not called either, so nobody may wait for it.
    std::unique_ptr<SocialHandler> handler = createSocialHandler(request.network);
    if (!handler)
        return;
    // The queue reads the network and the command as soon as it gets the handler, so the request
    // is set before the push.
    handler->setRequest(request, std::move(callback));
    getSocialQueue()->push(std::move(handler));
}

void connectSocialNetwork(const std::string& network, SocialRequestCallback callback)
{
    SocialRequest request;
    request.set(network, "connect", "", "");
    sendSocialRequest(request, std::move(callback));
}

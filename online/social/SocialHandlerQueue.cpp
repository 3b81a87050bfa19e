#include "online/social/SocialHandlerQueue.h"

#include "core/MainThread.h"

#include <vector>

void SocialHandlerQueue::push(std::unique_ptr<SocialHandler> handler)
{
    const std::string network = handler->getRequest().network;
    const bool wantsLogin = handler->wantsLogin();
    if (wantsLogin)
        giveUpLogin(network);
    Line& line = lines[network];
    line.waiting.push_back(std::move(handler));
    if (!line.running)
        line.runNext();
    else if (wantsLogin && line.isLoginOpen())    // one login serves all, but the player may have closed its page
        Device::instance()->openURL(line.running->getLoginState().child("url").asString());
}

// Somebody who asks for a login again has closed the page of the one before.
void SocialHandlerQueue::giveUpLogin(const std::string& network)
{
    Line& line = lines[network];
    if (line.isLoginOpen() && line.running->getRequest().command != "share")
        line.running->onAuthorizationFailed();
}

// Who doesn't log in for the first post isn't asked again for the next.
void SocialHandlerQueue::endLogin(const std::string& network)
{
    auto& waiting = lines[network].waiting;
    std::vector<std::unique_ptr<SocialHandler>> ended;
    for (std::unique_ptr<SocialHandler>& handler : waiting)
        if (handler->wantsLogin())
            ended.push_back(std::move(handler));
    std::erase(waiting, nullptr);
    for (const std::unique_ptr<SocialHandler>& handler : ended)
        handler->giveUp();
}

void SocialHandlerQueue::finish(const SocialHandler* handler)
{
    Line& line = lines[handler->getRequest().network];
    if (line.running.get() != handler)
        return;
    // It calls us from one of its own operations, which must come to its end first.
    runOnMainThread([done = std::shared_ptr<SocialHandler>(std::move(line.running))] {});
    line.runNext();
}

void SocialHandlerQueue::Line::runNext()
{
    if (waiting.empty())
        return;
    running = std::move(waiting.front());
    waiting.pop_front();
    running->perform();
}

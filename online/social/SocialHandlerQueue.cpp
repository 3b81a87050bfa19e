#include "online/social/SocialHandlerQueue.h"

#include "core/MainThread.h"

#include <vector>

void SocialHandlerQueue::push(std::unique_ptr<SocialHandler> handler)
{
    const std::string network = handler->wantsLogin() ? handler->getRequest().network : "";
    giveUpLogin(network);
    waiting.push_back(std::move(handler));
    if (!running)
        runNext();
    else if (isLoginOpen(network))
        Device::instance()->openLoginPageAgain();    // one login serves all
}

bool SocialHandlerQueue::isLoginOpen(const std::string& network) const
{
    return running && running->isLoginOpen() && running->getRequest().network == network;
}

// Somebody who asks for a login again has closed the page of the one before.
void SocialHandlerQueue::giveUpLogin(const std::string& network)
{
    if (isLoginOpen(network) && running->getRequest().command != "share")
        running->onAuthorizationFailed();
}

// Who doesn't log in for the first post isn't asked again for the next.
void SocialHandlerQueue::endLogin(const std::string& network)
{
    std::vector<std::unique_ptr<SocialHandler>> ended;
    for (std::unique_ptr<SocialHandler>& handler : waiting)
        if (handler->wantsLogin() && handler->getRequest().network == network)
            ended.push_back(std::move(handler));
    std::erase(waiting, nullptr);
    for (const std::unique_ptr<SocialHandler>& handler : ended)
        handler->giveUp();
}

void SocialHandlerQueue::finish(const SocialHandler* handler)
{
    if (!running || running.get() != handler)
        return;
    // It calls us from one of its own operations, which must come to its end first.
    runOnMainThread([done = std::shared_ptr<SocialHandler>(std::move(running))] {});
    runNext();
}

void SocialHandlerQueue::runNext()
{
    if (waiting.empty())
        return;
    running = std::move(waiting.front());
    waiting.pop_front();
    running->perform();
}

void SocialHandlerQueue::clear()
{
    waiting.clear();
    running.reset();
}

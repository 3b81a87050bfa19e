#include "online/social/SocialHandlerQueue.h"

#include "core/MainThread.h"

void SocialHandlerQueue::push(std::unique_ptr<SocialHandler> handler)
{
    if (handler->wantsLogin())
        giveUpLogin(handler->getRequest().network);
    waiting.push_back(std::move(handler));
    if (!running)
        runNext();
}

// Somebody who asks for a login again has closed the page of the one before.
void SocialHandlerQueue::giveUpLogin(const std::string& network)
{
    if (running && running->isLoginOpen() && running->getRequest().network == network)
        running->onAuthorizationFailed();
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

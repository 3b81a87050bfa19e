#pragma once

#include "core/IReload.h"
#include "core/Published.h"
#include "online/social/SocialHandler.h"
#include "platform/http/ofxHttpUtils.h"

#include <deque>
#include <map>
#include <memory>
#include <string>

// Runs one social request at a time at each network, in order: a login that nobody completes holds up no other one.
class SocialHandlerQueue : public IReload
{
public:
    SocialHandlerQueue() { addToReloadList(this); }
    void reload() override { clear(); }    // a login that comes now isn't that of the player who is here
    void push(std::unique_ptr<SocialHandler> handler);
    void giveUpLogin(const std::string& network);    // that a page in the browser still waits for, unless for a post
    void endLogin(const std::string& network);       // without one, also for what waits for the same
    void finish(const SocialHandler* handler);       // only the running one counts, and only once
    void clear() { lines.clear(); }

    HttpFormQueue facebook;    // of its own, as a game server that hangs must not hold up what the player shares

private:
    struct Line
    {
        void runNext();
        bool isLoginOpen() const { return running && running->isLoginOpen(); }

        std::deque<std::unique_ptr<SocialHandler>> waiting;
        std::unique_ptr<SocialHandler> running;
    };
    std::map<std::string, Line> lines;    // by network
    Published<SocialHandlerQueue> published{this};
};

inline SocialHandlerQueue* getSocialQueue()
{
    return Published<SocialHandlerQueue>::get();
}

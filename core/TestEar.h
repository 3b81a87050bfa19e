#pragma once

#include "core/EventDispatcher.h"

#include <functional>
#include <string>
#include <utility>
#include <vector>

// For tests: hears these events as long as it lives, and leaves them to all others, too.
class Ear : public EventListener
{
public:
    using Reaction = std::function<void(const Event&)>;

    explicit Ear(const std::vector<std::string>& names, Reaction reaction = {}) : reaction(std::move(reaction))
    {
        for (const std::string& name : names)
            EventDispatcher::instance().subscribe(name, this);
    }

    bool onEvent(const Event& event) override
    {
        heard.push_back(event.name);
        if (reaction)
            reaction(event);
        return false;
    }

    std::vector<std::string> heard;

private:
    Reaction reaction;
};

#pragma once

#include "core/EventDispatcher.h"

#include <functional>
#include <map>
#include <string>

class StatisticsManager;

// Turns what happens in the game into statistics. Server and game share their names.
class StatisticsEventListener : public EventListener
{
public:
    using Handler = std::function<void(const Event& event, StatisticsManager& statistics)>;

    explicit StatisticsEventListener(StatisticsManager& statistics);
    bool onEvent(const Event& event) override;

private:
    StatisticsManager& statistics;
    const std::map<std::string, Handler> handlers;    // by event
};

#pragma once

#include "core/EventDispatcher.h"

// Tells at Facebook which episodes, quests and puzzles the player has finished: those that have an "openGraphId".
class CompletionPoster : public EventListener
{
public:
    CompletionPoster();
    bool onEvent(const Event& event) override;
};

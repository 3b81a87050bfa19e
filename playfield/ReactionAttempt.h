#pragma once

#include "core/EventDispatcher.h"
#include "game/ReactionMessage.h"

enum class AttemptOutcome
{
    Reaction,      // it was made, and its screen opens
    NoLight,       // there is too little light; a box says so
    Refused,       // the game has no room or not the elements; a box says so
    NoReaction,    // nothing comes of the two
};

// Somebody has brought two elements together: the first is the one that lay still. Whatever comes of it is done and
// told, but for the shaking of the two pictures. `manaForGroup`: what the player earns with a new group.
AttemptOutcome attemptReaction(const ReactionMessage::Element& first, const ReactionMessage::Element& second,
                               EventPointer screen, int manaForGroup = 0);

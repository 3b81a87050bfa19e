#pragma once

#include "game/state/Game.h"

// What the playfields of all shapes make of a hint: a reaction that the player could try now.
std::string chooseHintedElement(const Game& game, const ReactionResult& result);    // a new one if there is any
std::vector<const Game::ElementInfo*> findHintedPair(const Game& game, const ReactionSource& source);    // else empty
void refuseHint(const Game* game);    // says why there is none

#pragma once

#include "core/Factory.h"
#include "game/state/Game.h"

#include <string>

class AchievementsMng;

// Which achievements a product gives for what. Made by the name "achievements_checker" whenever something has happened.
class IAchievementsChecker : public im::FactoryObject
{
public:
    // `line` tells what happened, as a row of comma-separated values: the two elements of a reaction and what came of
    // them, or a word like "Reviewer". The elements and groups are those that are opened in the current game.
    virtual void check(AchievementsMng& achievements, const std::string& line, const Game::ElementMap& elements,
                       const Game::GroupMap& groups) = 0;
};

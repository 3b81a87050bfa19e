#pragma once

#include "progression/achievements/IAchievementsChecker.h"

// The achievements of this game that need more than a condition in a data file.
class AchievementsCheckerQuorvane : public IAchievementsChecker
{
public:
    void check(AchievementsMng& achievements, const std::string& line, const Game::ElementMap& elements,
               const Game::GroupMap& groups) override;
};

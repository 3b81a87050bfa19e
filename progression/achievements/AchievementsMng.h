#pragma once

#include <string>

// The achievements and which of them the player has.
class AchievementsMng
{
public:
    virtual ~AchievementsMng() = default;
    virtual bool isAchievementDone(const std::string& id) const = 0;    // false for an unknown one
    // Nothing when it is done or unknown. A delay in seconds starts its countdown anew.
    virtual void completeAchievement(int delay, const std::string& id) = 0;
};

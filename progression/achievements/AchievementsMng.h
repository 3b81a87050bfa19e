#pragma once

#include "core/EventDispatcher.h"
#include "core/IReload.h"
#include "core/Published.h"
#include "core/SchedulerTime.h"

#include <map>
#include <string>

struct Achievement
{
    std::string name;    // keys of texts
    std::string desc;
    std::string image;
    bool done = false;
    bool animationComplete = false;    // the player has been told
    int dt = 0;                        // seconds until it is given; 0: it is not on its way
};

// The achievements of "data/achievements.xml" and which of them the player has, saved in "achievements_save.xml".
// Events of the game make it ask the product's IAchievementsChecker what has been achieved.
class AchievementsMng : public EventListener, public TimerListener, public IReload
{
public:
    using AchievementMap = std::map<std::string, Achievement>;

    AchievementsMng();    // loads them

    const AchievementMap& getAchievements() const { return achievements; }    // by id
    const Achievement* getAchievement(const std::string& id) const;           // null for an unknown one
    bool isAchievementDone(const std::string& id) const;

    // Nothing when it is done or unknown. A delay in seconds starts its countdown anew.
    void completeAchievement(int delay, const std::string& id);
    void resendDoneAchievements();
    void resetAll();
    void runChecker(const std::string& line);    // see IAchievementsChecker

    void save();
    void load();
    void reload() override;
    bool onEvent(const Event& event) override;
    void onTimer(double elapsedMs) override;

private:
    void loadDefinitions();
    void announceAll();
    void tellPlayer(Achievement& achievement);
    void countDiscovery();

    AchievementMap achievements;
    AchievementMap unknownAchievements;    // saved by a newer version, which will look for them again
    std::string path;                      // where they were read; what comes while the player changes belongs there
    Published<AchievementsMng> published{this};
};

inline AchievementsMng* getAchievements()
{
    return Published<AchievementsMng>::get();
}

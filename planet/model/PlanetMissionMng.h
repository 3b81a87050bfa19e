#pragma once

#include "core/JsonDocument.h"
#include "core/Singleton.h"
#include "planet/model/PlanetMission.h"
#include "planet/model/PlanetTargetSearchEngine.h"

#include <memory>
#include <string>
#include <vector>

// The missions of the planet. New ones come while the player goes on finding things.
class PlanetMissionMng : public Singleton<PlanetMissionMng>
{
public:
    using Missions = std::vector<std::unique_ptr<PlanetMission>>;

    PlanetMissionMng();

    void onReaction();                                                      // one more in a main game
    PlanetMission* addMission(const std::string& element, bool counted);    // null for ""
    PlanetMission* findMission(const std::string& id) const;                // null when there is none
    void removeMission(const std::string& id);
    void payMission(const std::string& id);         // the player has its reward, and it is over
    PlanetMission* findCompletedMission() const;    // the first that is still to be paid
    const Missions& getMissions() const { return missions; }
    int countUnseenMissions() const;
    int countActiveMissions() const;

    void save() const;
    void load();
    void reset();    // no missions, and everything counted anew

private:
    template <class Condition> int count(Condition condition) const;
    void expireMissions();
    void completeMissions();
    bool isNextDue() const;
    void createNextMission();
    bool isNextTimed();

    Missions missions;
    int missionCreatedNumber = 0;    // reactions that could have brought one
    int missionCount = 0;            // steps of these when the last one came
    bool enabled = false;            // kept for the save
    PlanetTargetSearchEngine targetSearch;
    int reactionCount = 0;
    std::unique_ptr<JsonDocument> settings;
};

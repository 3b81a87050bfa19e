#pragma once

#include "core/IReload.h"
#include "core/JsonDocument.h"
#include "core/Published.h"
#include "planet/model/PlanetMission.h"
#include "planet/model/PlanetTargetSearchEngine.h"

#include <memory>
#include <string>
#include <vector>

// The missions of the planet. New ones come while the player goes on finding things.
class PlanetMissionMng : public IReload
{
public:
    using Missions = std::vector<std::unique_ptr<PlanetMission>>;

    PlanetMissionMng();
    void reload() override;
    void save() const;

    void onReaction();                                                      // one more in a main game
    PlanetMission* addMission(const std::string& element, bool counted);    // null for ""
    PlanetMission* findMission(const std::string& id) const;                // null when there is none
    void removeMission(const std::string& id);
    void payMission(const std::string& id);         // the player has its reward, and it is over
    PlanetMission* findCompletedMission() const;    // the first that is still to be paid
    const Missions& getMissions() const { return missions; }
    int countUnseenMissions() const;
    int countActiveMissions() const;

private:
    void load();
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
    Published<PlanetMissionMng> published{this};
};

inline PlanetMissionMng* getPlanetMissions()
{
    return Published<PlanetMissionMng>::get();
}

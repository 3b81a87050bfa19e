/*
 * Creates, completes, expires and pays the missions, and keeps them in the save. A reaction enters
 * through onReaction(), which first settles what has ended, then decides whether another mission
 * is due and takes its element from targetSearch. missionCreatedNumber drives both the pace of new
 * missions and the size of their rewards. The manager owns the missions, so pointers it hands out
 * end with removal or reload(). Adding, completing or removing one saves at once; the counters go
 * along with that save.
 */
#include "planet/model/PlanetMissionMng.h"

#include "core/Config.h"
#include "core/Device.h"
#include "core/Paths.h"
#include "core/Random.h"
#include "core/SaveQueue.h"
#include "core/Xml.h"
#include "game/state/GameFlow.h"
#include "goods/CommodityManager.h"

#include <algorithm>

namespace
{
const char* const missionFile = "mission_save.xml";
constexpr int reactionsPerMission = 6;
constexpr int maxActiveMissions = 4;
}

PlanetMissionMng::PlanetMissionMng()
{
    // Read before reload(), since the missions made there take a raw pointer to settings. reload()
    // doesn't replace settings, so these pointers stay valid.
    std::string text;
    if (Device::instance()->readFile(getDataPath("data/planet_mission_info.json"), text))
        settings = std::make_unique<JsonDocument>(text);
    addToReloadList(this);
    reload();
}

// Queries

PlanetMission* PlanetMissionMng::findMission(const std::string& id) const
{
    const auto mission = std::ranges::find(missions, id, [](const auto& entry) { return entry->id; });
    return id.empty() || mission == missions.end() ? nullptr : mission->get();
}

PlanetMission* PlanetMissionMng::findCompletedMission() const
{
    // Hidden missions are passed over but stay in the list, so they can still be paid once no part
    // hides them.
    const auto mission =
        std::ranges::find_if(missions, [](const auto& entry) { return entry->complete && !entry->isForAdults(); });
    return mission == missions.end() ? nullptr : mission->get();
}

template <class Condition> int PlanetMissionMng::count(Condition condition) const
{
    return static_cast<int>(std::ranges::count_if(missions, [&](const auto& entry) { return condition(*entry); }));
}

int PlanetMissionMng::countUnseenMissions() const
{
    return count([](const PlanetMission& mission) { return mission.lastShowTime == 0 && mission.isOpen(); });
}

int PlanetMissionMng::countActiveMissions() const
{
    return count([](const PlanetMission& mission) { return !mission.complete && !mission.isWaiting(); });
}

// The player goes on

void PlanetMissionMng::onReaction()
{
    // The very first reaction is only counted.
    if (++reactionCount < 2)
        return;
    // Expiry goes before completion, so an element found after the time has run out earns nothing.
    expireMissions();
    completeMissions();
    if (countActiveMissions() >= maxActiveMissions)
        return;
    // Raised before isNextDue(), which compares the new number. Reactions made while 4 missions
    // are active don't get here and don't count.
    ++missionCreatedNumber;
    if (isNextDue())
        createNextMission();
}

void PlanetMissionMng::expireMissions()
{
    if (std::erase_if(missions, [](const auto& entry) { return !entry->complete && entry->isExpired(); }) > 0)
        save();
}

void PlanetMissionMng::completeMissions()
{
    bool isAnyDone = false;
    for (const auto& mission : missions)
        if (!mission->complete && mission->isFound())
            isAnyDone = mission->complete = true;
    if (isAnyDone)
        save();
}

// Whoever started a game over has seen its missions.
bool PlanetMissionMng::isNextDue() const
{
    if (config().has(gameFlow()->getCurrentGameName() + "_reset_count"))
        return false;
    // With missionCount 1, the number 11 isn't enough, as 11 / 6 is 1, but 12 gives 2 and brings a
    // mission. A player with no active mission doesn't have to wait for a full step.
    return countActiveMissions() == 0 || missionCount < missionCreatedNumber / reactionsPerMission;
}

void PlanetMissionMng::createNextMission()
{
    // Stricter than the test in onReaction(), because complete missions count here until they are
    // paid: 3 active and 1 complete leave no room.
    if (count([](const PlanetMission& mission) { return !mission.isWaiting(); }) >= maxActiveMissions)
        return;
    std::vector<std::string> excluded;
    for (const auto& mission : missions)
        excluded.push_back(mission->id);
    // The number was already raised in onReaction(), hence false. When no target is found,
    // addMission() leaves missionCount alone, so the next reaction can try again.
    addMission(targetSearch.pickTarget(excluded), false);
}

// Checks neither for a mission with the same id nor for the maximum; that is up to the caller. The
// pointer it returns outlasts growth of the list, which moves only the owning pointers.
PlanetMission* PlanetMissionMng::addMission(const std::string& element, bool counted)
{
    if (element.empty())
        return nullptr;
    if (counted)
        ++missionCreatedNumber;
    missions.push_back(std::make_unique<PlanetMission>(element, missionCreatedNumber, settings.get(), isNextTimed()));
    missionCount = missionCreatedNumber / reactionsPerMission;
    save();
    return missions.back().get();
}

// Every second one, where there is a limit at all.
bool PlanetMissionMng::isNextTimed()
{
    // The random start decides whether the first or the second mission is timed: from 0 the calls
    // give 1, 2, 3, so the first and third are. The counter isn't saved, and it moves on even when
    // the timer is disabled.
    static int counter = randomIndex(2);
    ++counter;
    return config().getBool("planet_miss_timer_enable") && counter % 2 == 1;
}

void PlanetMissionMng::removeMission(const std::string& id)
{
    const auto mission = std::ranges::find(missions, id, [](const auto& entry) { return entry->id; });
    if (mission == missions.end())
        return;
    // id may refer to the field of the mission that goes here, so it must not be read after this.
    missions.erase(mission);
    save();
}

// Pays before removing, as the name of the pack belongs to the mission. Whether the mission is
// complete isn't tested, so the caller has to know; without a pack it is removed unpaid.
void PlanetMissionMng::payMission(const std::string& id)
{
    if (const PlanetMission* const mission = findMission(id))
        if (const BonusPack* const reward = findBonusPack(mission->rewardPack))
            reward->apply(false);
    removeMission(id);
}

void PlanetMissionMng::reload()
{
    // Everything is reset by hand because load() returns early when there is no save.
    missionCreatedNumber = missionCount = reactionCount = 0;
    enabled = false;
    missions.clear();
    load();
}

// The save

void PlanetMissionMng::save() const
{
    TiXmlElement root("Planet");
    // The outer element and the missions inside it share the name "Mission"; load() tells them
    // apart by depth.
    TiXmlElement* const manager = addXmlElement(&root, "Mission");
    manager->SetAttribute("reactionCount", reactionCount);
    manager->SetAttribute("missionCreatedNumber", missionCreatedNumber);
    manager->SetAttribute("enabled", enabled ? 1 : 0);
    manager->SetAttribute("missionCount", missionCount);
    for (const auto& mission : missions)
        mission->save(addXmlElement(manager, "Mission"));
    SaveQueue::instance().write(getSavePath(missionFile), [text = xmlToText(root)] { return text; });
}

void PlanetMissionMng::load()
{
    TiXmlDocument document;
    if (!loadSavedXml(document, getSavePath(missionFile), "Planet"))
        return;
    const TiXmlElement* const manager = document.RootElement()->FirstChildElement("Mission");
    if (!manager)
        return;

    enabled = getXmlAttributeInt(manager, "enabled") != 0;
    missionCreatedNumber = std::max(getXmlAttributeInt(manager, "missionCreatedNumber"), 0);
    reactionCount = std::max(getXmlAttributeInt(manager, "reactionCount"), 0);
    missionCount = std::max(getXmlAttributeInt(manager, "missionCount"), 0);
    for (auto* entry : getXmlChildren(manager, "Mission"))
    {
        const std::string id = getXmlAttribute(entry, "id");
        PlanetMission* mission = findMission(id);
        if (!mission)
        {
            // Made without number or limit, as load() below fills in both and the reward. An id
            // that occurs twice in the file overwrites the mission from its first entry.
            missions.push_back(std::make_unique<PlanetMission>(id, 0, settings.get(), false));
            mission = missions.back().get();
        }
        mission->load(entry);
    }
}

/*
 * Holds one request for an element with its time limit and reward. Whether it is expired, waiting
 * or found is worked out at each call from the clock and the games; complete is stored and set
 * from outside. The reward pack isn't saved but follows from id and reactionNumber, which is why
 * both the constructor and load() end in makeReward().
 */
#include "planet/model/PlanetMission.h"

#include "core/Clock.h"
#include "core/Config.h"
#include "core/JsonDocument.h"
#include "core/Strings.h"
#include "core/Xml.h"
#include "game/state/GameFlow.h"
#include "goods/CommodityManager.h"

#include <algorithm>

namespace
{
constexpr int rewardStep = 6, extraEvery = 5, manaPerStep = 2, manaBase = 10, extraHints = 2;

void addItem(JsonNodeRef items, const std::string& good, int amount)
{
    const JsonNodeRef item = items.getOrCreateChild("", JsonObject);
    item.getOrCreateChild("name", JsonString).setString(good);
    item.getOrCreateChild("amount", JsonInt).setInt(amount);
}

// Registers it among the goods and returns its name.
std::string makeRewardPack(int reactionNumber, const std::string& id)
{
    // Whole steps of 6: numbers 1 to 5 give tier 0 and 10 mana, 6 gives tier 1 and 12 mana. Each
    // fifth tier adds hints, so 30 gives tier 5, 20 mana and 2 of hint1. Tier 0 needs its own
    // test, since 0 % 5 is 0 as well.
    const int tier = reactionNumber / rewardStep;
    const bool isExtra = tier != 0 && tier % extraEvery == 0;
    const std::string name = formatString(isExtra ? "p_extra_bonus_%s_%d" : "p_bonus_%s_%d", id, reactionNumber);

    JsonDocument pack;
    pack.getOrCreateChild("name", JsonString).setString(name);
    const JsonNodeRef items = pack.getOrCreateChild("items", JsonArray);
    addItem(items, "mana", tier * manaPerStep + manaBase);
    if (isExtra)
        addItem(items, "hint1", extraHints);
    getCommodities()->addBonusPack(pack.toString());
    return name;
}
}

PlanetMission::PlanetMission(const std::string& id, int reactionNumber, const JsonDocument* settings, bool timed)
    : id(id), reactionNumber(reactionNumber), settings(settings)
{
    if (timed)
        endTime = currentTime() + config().getInt("planet_mission_time");
    makeReward();
}

// PlanetMissionMng::load() relies on 0 making no pack: it creates a mission with 0, and load()
// then registers the pack for the saved number.
void PlanetMission::makeReward()
{
    rewardPack = reactionNumber == 0 ? "" : makeRewardPack(reactionNumber, id);
}

bool PlanetMission::isExpired() const
{
    // The first test keeps missions without a limit from expiring. The end itself is too late: an
    // endTime of 1000 expires at 1000, just when getTimeLeft() reaches 0.
    return endTime > 0 && endTime <= currentTime();
}

int64_t PlanetMission::getTimeLeft() const
{
    return std::max<int64_t>(endTime - currentTime(), 0);
}

bool PlanetMission::isOpen() const
{
    return !complete && !isExpired() && !isWaiting();
}

template <class Condition> static bool isInAnyPart(Condition condition)
{
    const auto isMeant = [&](const auto& entry)
    {
        const Game* const game = gameFlow()->getGame(entry.first);
        return game && game->isMainEpisode() && condition(*game);
    };
    return std::ranges::any_of(gameFlow()->packageList.episodes, isMeant);
}

bool PlanetMission::isForAdults() const
{
    return isInAnyPart([this](const Game& game) { return game.isHidden(id); });
}

bool PlanetMission::isFound() const
{
    // contains() goes first, because the result of getElement() is used without a null test. The
    // id is compared in the games' own letter case, unlike in PlanetLogic::findElement().
    return isInAnyPart([this](const Game& game)
                       { return game.getOpenedElements().contains(id) && !game.getElement(id)->initial; });
}

bool PlanetMission::isWaiting() const
{
    const Game* const game = gameFlow()->getCurrentGame();
    const Game::ElementInfo* const element = game && game->isMainEpisode() ? game->getElement(id) : nullptr;
    const bool isGiven = element && element->initial;
    // A complete mission never waits, so until it is paid it takes up a place in
    // createNextMission().
    return !complete && (isGiven || isForAdults());
}

void PlanetMission::save(TiXmlElement* element) const
{
    element->SetAttribute("id", id);
    element->SetAttribute("complete", complete ? 1 : 0);
    element->SetAttribute("reaction_number", reactionNumber);
    addXmlTextInt(addXmlElement(element, "LastShowTime"), lastShowTime);
    addXmlTextInt(addXmlElement(element, "EndTime"), endTime);
}

void PlanetMission::load(const TiXmlElement* element)
{
    complete = getXmlAttributeInt(element, "complete") != 0;
    // A negative number becomes 0, which means no reward; -6 would otherwise give tier -1 and 8
    // mana.
    reactionNumber = std::max(getXmlAttributeInt(element, "reaction_number"), 0);
    lastShowTime = getXmlTextTime(element->FirstChildElement("LastShowTime"));
    endTime = getXmlTextTime(element->FirstChildElement("EndTime"));
    makeReward();
}

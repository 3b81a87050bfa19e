/*
 * Schedules the device's reminders when the player leaves and cancels them when he returns.
 * loadConfig fills the texts, the element keys and the intervals; onPause then draws on them for
 * what to try next, and on the hints and the light for what recharges. Texts are chosen at random
 * among numbered variants, get element names filled in, and are moved out of the night before they
 * reach the device. The armed flag ties the two events together, so that one absence schedules one
 * set.
 */
#include "online/notifications/LocalNotificationManager.h"

#include "core/Application.h"
#include "core/Clock.h"
#include "core/Config.h"
#include "core/Device.h"
#include "core/Random.h"
#include "core/Strings.h"
#include "core/Xml.h"
#include "game/IQuorvGame.h"
#include "game/OpenedElementsManager.h"
#include "game/state/GameFlow.h"
#include "game/state/Light.h"
#include "goods/CommodityHint.h"
#include "goods/CommodityManager.h"
#include "ui/text/Localization.h"

#include <algorithm>
#include <ctime>
#include <limits>

namespace
{
// Key of the general texts, which belong to no package. They serve beginners, and also the extra
// reminder of the next open episode.
const std::string beginnerKey = "0";
constexpr int beginnerFinds = 6;

// Nobody is woken: what would come between ten in the evening and noon comes at noon.
void scheduleLocalReminder(int64_t delay, const std::string& message, const std::string& confirm)
{
    const std::time_t due = currentTime() + delay;
    std::tm local = {};
    localtime_r(&due, &local);
    // A reminder due at 22:30 gets 36 - 22 = 14 hours, less the 30 minutes already gone, so it
    // moves 13.5 hours to the next noon. One due at 9:00 moves 3 hours, and from 12:00 to 21:59
    // nothing moves.
    const int hoursToNoon = local.tm_hour >= 22 ? 36 - local.tm_hour : std::max(12 - local.tm_hour, 0);
    if (hoursToNoon > 0)
        delay += (hoursToNoon * 60 - local.tm_min) * 60 - local.tm_sec;
    // The device takes the delay as an int, so a longer one is dropped rather than cut to a wrong
    // time.
    if (delay <= std::numeric_limits<int>::max())
        Device::instance()->scheduleLocalNotification(message, confirm, static_cast<int>(delay));
}

// The variants of a text are numbered, and so are the captions that belong to them.
void scheduleVariant(int64_t delay, const std::string& key)
{
    const Localization& texts = *Localization::instance();
    const std::string variant = texts.randomKeyWithPrefix(key);
    if (!variant.empty())
        scheduleLocalReminder(delay, texts.getString(variant),
                              texts.getString("CONFIRM_" + key + variant.substr(key.size())));
}

// The two that make something new, then what comes of them
std::vector<std::string> collectReminderElements(const std::string& package)
{
    Game* const game = gameFlow()->getGame(package);
    if (!game)
        return {};
    LogicReactionInfo reaction = game->findHintReaction();
    if (reaction.source.names.empty() || reaction.result.names.empty())
        reaction = game->findRandomReaction();
    std::vector<std::string> names(reaction.source.names.begin(), reaction.source.names.end());
    names.insert(names.end(), reaction.result.names.begin(), reaction.result.names.end());
    return names;
}

// In one pass, so that no name is taken for a place: "{1}" to "{5}", and "{res}" for all from the third on.
std::string fillPlaces(const std::string& text, const std::vector<std::string>& names)
{
    std::map<std::string, std::string> places = {{"res", ""}};
    for (std::size_t i = 0; i < 5; ++i)
    {
        const std::string name = i < names.size() ? names[i] : "";
        places[std::to_string(i + 1)] = name;
        if (i >= 2 && !name.empty())
            places["res"] += (places["res"].empty() ? "" : ", ") + name;
    }

    std::string filled;
    for (std::size_t at = 0; at < text.size();)
    {
        const std::size_t end = text[at] == '{' ? text.find('}', at) : std::string::npos;
        const auto place = end == std::string::npos ? places.end() : places.find(text.substr(at + 1, end - at - 1));
        // An unknown place stays in the text, and only its brace is passed over, so that in "{
        // {1}" the inner place is still found.
        if (place == places.end())
            filled += text[at++];
        else
        {
            filled += place->second;
            at = end + 1;
        }
    }
    return filled;
}

bool isOpen(const std::string& package)
{
    const Game* const game = gameFlow()->getGame(package);
    return game && game->isPlayable() && !game->completed;
}
}

// Everything is cleared first, so a file that can't be loaded leaves no texts or intervals from an
// earlier one.
void LocalNotificationManager::loadConfig(const std::string& path)
{
    reminders.clear();
    elementKeys.clear();
    intervals.clear();
    TiXmlDocument document;
    if (!loadXmlDocument(document, path) || document.RootElement()->ValueStr() != "Notifications")
        return;

    const TiXmlElement* const root = document.RootElement();
    for (auto* entry : getXmlChildren(root, "Interval"))
    {
        bool isWhole = false;
        const uint32_t seconds = stringToUInt(getXmlAttribute(entry, "value"), &isWhole);
        if (isWhole)
            intervals.push_back(seconds);
    }
    for (auto* entry : getXmlChildren(root, "Episode"))
    {
        const std::string name = getXmlAttribute(entry, "name");
        if (name.empty())
            continue;
        // Such an entry is named after an element, and becomes a candidate once the player has
        // opened that element.
        if (!getXmlAttribute(entry, "element").empty())
            elementKeys.push_back(name);
        for (auto* each : getXmlChildren(entry, "Notification"))
        {
            Text text = {getXmlAttribute(each, "text"), getXmlAttribute(each, "action")};
            // A key comes into the map with its first complete text, so every list in it has
            // something for pickRandom.
            if (!text.first.empty() && !text.second.empty())
                reminders[name].push_back(std::move(text));
        }
    }
}

void LocalNotificationManager::onResume()
{
    Device::instance()->cancelLocalNotifications();
    armed = true;
}

void LocalNotificationManager::onPause()
{
    // While the option is off, armed stays as it is. It starts false, so a pause before the first
    // onResume schedules nothing.
    if (!armed || !config().getBool("options_notifications"))
        return;
    armed = false;
    scheduleEpisodeReminders();
    scheduleHintReminders();
    scheduleLightReminder();
    if (IQuorvGame* const product = getGameObject())
        product->scheduleNotifications();
}

// What to go on with

void LocalNotificationManager::scheduleEpisodeReminders() const
{
    const std::vector<std::string> chain = gameFlow()->packageList.getChain(gameFlow()->getPlayEpisodeName(), true);
    const auto firstOpen = std::ranges::find_if(chain, isOpen);
    const std::string chainStart = chain.empty() ? "" : chain.front();
    const std::string next = firstOpen == chain.end() ? "" : *firstOpen;

    const std::vector<std::string> candidates = findCandidates(chainStart, next);
    for (const uint32_t interval : candidates.empty() ? std::vector<uint32_t>() : intervals)
    {
        const std::string& key = pickRandom(candidates);
        // The general key names no package, so its elements come from the start of the chain.
        const auto [message, confirm] =
            buildReminderText(collectReminderElements(key == beginnerKey ? chainStart : key), key);
        if (!message.empty() && !confirm.empty())
            scheduleLocalReminder(interval, message, confirm);
    }
    if (next.empty())
        return;
    const auto [message, confirm] = buildReminderText(collectReminderElements(next), beginnerKey);
    // Between 1 and 23 hours from now, before any move to noon.
    scheduleLocalReminder(static_cast<int64_t>(randomFloat(3600, 82800)), message, confirm);
}

// The current chain is represented by its next open episode alone, so its packages are taken out
// first. Other open packages, opened elements and, with nothing open in the chain, the artifacts
// compete with it.
std::vector<std::string> LocalNotificationManager::findCandidates(const std::string& chainStart,
                                                                  const std::string& next) const
{
    const GamePackageList& packages = gameFlow()->packageList;
    std::set<std::string> keys = packages.getPackageNames();
    for (const std::string& package : packages.getChain(chainStart, true))
        keys.erase(package);
    // This must come before the other keys go in, because isOpen looks up each key as a package.
    std::erase_if(keys, [](const std::string& package) { return !isOpen(package); });

    if (next.empty())
    {
        if (hasRiddles())
            keys.insert("artifacts");
    }
    else
    {
        // With 5 finds in the first episode the general texts are used, with 6 its own. The game
        // exists, since next has passed isOpen.
        const bool isBeginner =
            next == chainStart && gameFlow()->getGame(next)->getProgressCounts().done < beginnerFinds;
        keys.insert(isBeginner ? beginnerKey : next);
    }
    const OpenedElementsManager* const opened = getOpenedElements();
    for (const std::string& element : elementKeys)
        if (opened && opened->getElements().contains(element))
            keys.insert(element);

    // What remains has texts, so buildReminderText finds each candidate.
    std::erase_if(keys, [this](const std::string& key) { return !reminders.contains(key); });
    return {keys.begin(), keys.end()};
}

LocalNotificationManager::Text LocalNotificationManager::buildReminderText(const std::vector<std::string>& elements,
                                                                           const std::string& key) const
{
    const auto found = reminders.find(key);
    if (found == reminders.end())
        return {};
    const auto& [text, action] = pickRandom(found->second);
    const Localization& texts = *Localization::instance();
    const std::string variant = texts.randomKeyWithPrefix(text);
    // The caption with the variant's own ending comes first: NOTIFY_TRY_1 makes CONFIRM_NOTIFY_TRY
    // into CONFIRM_NOTIFY_TRY_1. If that gives no text, any variant of the action will do, and
    // then the default.
    const std::string ownCaption = variant.empty() ? "" : action + variant.substr(text.size());
    std::string confirm = ownCaption.empty() ? "" : texts.getString(ownCaption, true);
    if (confirm.empty())
    {
        const std::string caption = texts.randomKeyWithPrefix(action);
        confirm = texts.getString(caption.empty() ? "CONFIRM_NOTIFY_DEFAULT" : caption);
    }

    std::vector<std::string> names;
    std::ranges::transform(elements, std::back_inserter(names),
                           [&](const std::string& element) { return stripBarMarks(texts.getString(element)); });
    return {fillPlaces(texts.getString(variant.empty() ? text : variant), names), confirm};
}

// What comes back with time

void LocalNotificationManager::scheduleHintReminders() const
{
    if (isLightGame())
        return;
    for (const char* number : {"1", "2", "3"})
    {
        const auto* const hint = dynamic_cast<CommodityHint*>(findCommodity("hint" + std::string(number)));
        // The recharge time is a moment, not a duration, so the present is taken off. A missing
        // hint, or one already recharged, gives no reminder.
        const int64_t delay = hint ? hint->getRechargeTime() - currentTime() : 0;
        if (delay > 0)
            scheduleVariant(delay, "NOTIFY_HINT_" + std::string(number));
    }
}

void LocalNotificationManager::scheduleLightReminder() const
{
    const int64_t missing = int64_t(config().getInt("lightpower_max_power")) - getLightPower();
    // The recharge time counts for each missing unit: with 3 missing at 600 seconds each, the
    // reminder comes after 1800, when the light is full.
    if (isLightGame() && missing > 0 && getLightRechargeTime() > 0)
        scheduleVariant(getLightRechargeTime() * missing, "NOTIFY_PENTAGRAM");
}

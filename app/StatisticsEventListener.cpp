#include "app/StatisticsEventListener.h"

#include "core/Application.h"
#include "core/Device.h"
#include "core/JsonDocument.h"
#include "core/Strings.h"
#include "core/Url.h"
#include "game/state/GameFlow.h"
#include "goods/BonusPack.h"
#include "goods/Commodity.h"
#include "online/server/StatisticsManager.h"
#include "online/social/SocialHandler.h"
#include "progression/achievements/AchievementsMng.h"
#include "progression/artifacts/Artifact.h"
#include "ui/Layout.h"

#include <algorithm>
#include <optional>
#include <set>
#include <vector>

namespace
{
using Handler = StatisticsEventListener::Handler;
using Value = std::optional<std::string>;    // none: the event isn't told

std::string textOf(EventPointer pointer)
{
    const auto* text = pointer.as<std::string>();
    return text ? *text : "";
}

// Values

Value nothing(const Event&)
{
    return "";
}

Value text(const Event& event)
{
    return textOf(event.data);
}

Value encodedText(const Event& event)    // and once more on its way, as the server knows it
{
    return urlEncode(textOf(event.data));
}

Value givenText(const Event& event)
{
    return event.data ? Value(textOf(event.data)) : std::nullopt;
}

Value goodsName(const Event& event)
{
    const auto* good = event.data.as<Commodity>();
    return good ? urlEncode(good->info.name) : "";
}

Value launchReason(const Event&)
{
    const int reason = Application::instance()->getLaunchReason();
    return reason == 1 ? "launch_push_notification" : reason == 2 ? "launch_local_notification" : "";
}

Value currentPackage(const Event&)
{
    return gameFlow()->getCurrentGameName();
}

Value progressPercent(const Event&)
{
    Game* const game = gameFlow()->getCurrentGame();
    const Game::Progress progress = game ? game->getProgressCounts() : Game::Progress();
    return std::to_string(progress.getPercent());
}

Value payload(const Event& event)
{
    const auto* document = event.data.as<JsonDocument>();
    return document ? document->toString() : "{}";
}

Value encodedPayload(const Event& event)
{
    return urlEncode(*payload(event));
}

Value dailyBonus(const Event& event)
{
    const auto* pack = event.data.as<BonusPack>();
    return pack ? urlEncode(pack->toJson()) : "";
}

Value achievementName(const Event& event)
{
    const auto* achievement = event.data.as<const Achievement>();
    return achievement && !achievement->name.empty() ? Value(achievement->name) : std::nullopt;
}

Value artifactName(const Event& event)
{
    const auto* artifact = event.data.as<const Artifact>();
    return artifact ? urlEncode(artifact->name) : "";
}

Value artifactAttempt(const Event& event)
{
    const auto* artifact = event.sender.as<const Artifact>();
    const auto* elements = event.data.as<std::vector<std::string>>();
    if (!artifact || !elements)
        return "";
    std::string value = artifact->name;
    for (const std::string& element : std::multiset<std::string>(elements->begin(), elements->end()))
        value += "_" + element;
    return value;
}

Value whenLightIsOut(const Event&)
{
    return getLightPower() == 0 ? Value("") : std::nullopt;
}

Value onOrOff(const Event& event)
{
    const auto* isOn = event.data.as<int>();
    return isOn && *isOn ? "on" : "off";
}

Value teaserTime(const Event& event)
{
    const auto* teaser = event.sender.as<Layout>();
    const auto* time = event.data.as<double>();    // milliseconds
    return teaser && time ? Value(teaser->layoutId + "_" + std::to_string(static_cast<uint32_t>(*time))) : std::nullopt;
}

Value socialUser(const Event& event)
{
    if (!event.data)
        return std::nullopt;
    const std::string network = textOf(event.data);
    return urlEncode("{ \"" + network + "\" : \"" + getSocialNetworkUser(network) + "\" }");
}

Value unlockedEpisode(const Event& event)
{
    const auto* game = event.sender.as<Game>();
    return game ? Value(game->getPackageName()) : std::nullopt;
}

Value listedTexts(const Event& event)
{
    std::string list;
    const auto* texts = event.data.as<std::vector<std::string>>();
    for (const std::string& entry : texts ? *texts : std::vector<std::string>())
        list += (list.empty() ? "" : ",") + entry;
    return list;
}

// Events that are told under one name

const struct
{
    const char* event;
    const char* statistic;
    Value (*value)(const Event& event);
} plainStatistics[] = {
    {"event_application_launch", "STAT_APPLICATION_LAUNCH", launchReason},
    {"event_application_return", "STAT_APPLICATION_RETURN", launchReason},
    {"event_shop_open", "STAT_SHOP_OPEN", nothing},
    {"event_shop_item_click", "STAT_SHOP_ITEM_CLICK", encodedText},
    {"event_shop_item_buy", "STAT_SHOP_ITEM_BUY", goodsName},
    {"event_shop_item_buy_statistic", "STAT_SHOP_ITEM_BUY_STATISTIC", text},
    {"event_shop_item_sold", "STAT_SHOP_ITEM_SOLD", goodsName},
    {"event_inapp_click", "STAT_INAPP_CLICK", encodedText},
    {"event_inapp_offer_click", "STAT_INAPP_OFFER_CLICK", encodedText},
    {"event_bank_open", "STAT_BANK_OPEN", nothing},
    {"event_hint_use", "STAT_HINT_USE", goodsName},
    {"event_mana_depleted", "STAT_MANA_DEPLETED", nothing},
    {"event_daily_bonus_receive", "STAT_DAILY_BONUS_RECEIVE", dailyBonus},
    {"event_messagebox_pentagram_open", "STAT_MESSAGEBOX_PENTAGRAM_OPEN", listedTexts},
    {"pentagram_power_changed", "STAT_PENTAGRAM_DEPLETED", whenLightIsOut},

    {"event_facebook_click", "STAT_FACEBOOK_CLICK", nothing},
    {"event_twitter_click", "STAT_TWITTER_CLICK", nothing},
    {"event_googleplus_click", "STAT_GOOGLEPLUS_CLICK", nothing},
    {"event_stat_social_net_connected", "STAT_SOCIAL_NET_CONNECTED", socialUser},
    {"event_review_click", "STAT_REVIEW_CLICK", nothing},
    {"event_wikipedia_click", "STAT_WIKIPEDIA_CLICK", givenText},

    {"event_quorv_universe_click", "STAT_UNIVERSE_CLICK", nothing},
    {"event_open_universe", "STAT_OPEN_UNIVERSE", nothing},
    {"event_open_game_universe", "STAT_OPEN_GAME_UNIVERSE", text},
    {"event_universe_banner_click", "STAT_UNIVERSE_BANNER_CLICK", encodedText},
    {"event_banner_click", "STAT_BANNER_CLICK", encodedText},
    {"event_ads_button_press", "STAT_ADS_BUTTON_PRESS", text},
    {"event_ads_button_callback", "STAT_ADS_BUTTON_CALLBACK", text},
    {"event_change_options_ads", "STAT_CHANGE_OPTIONS_ADS", text},

    {"event_main_menu_didappear", "STAT_MAIN_MENU_DIDAPPEAR", nothing},
    {"event_play_click", "STAT_PLAY_CLICK", nothing},
    {"event_episode_1_click", "STAT_EPISODE_1_CLICK", nothing},
    {"event_encyclopedia_open", "STAT_ENCYCLOPEDIA_OPEN", nothing},
    {"event_change_language", "STAT_CHANGE_LANGUAGE", encodedText},
    {"event_kids_safe_toggle", "STAT_KIDS_SAFE_TOGGLE", onOrOff},

    {"event_achievement", "STAT_ACHIEVEMENT", achievementName},
    {"event_artifact_list_open", "STAT_ARTIFACT_LIST_OPEN", nothing},
    {"event_artifact_creation", "STAT_ARTIFACT_CREATION", artifactName},
    {"event_artifact_creation_attempt", "STAT_ARTIFACT_CREATION_ATTEMPT", artifactAttempt},
    {"event_puzzle_open", "STAT_PUZZLE_OPEN", progressPercent},
    {"event_puzzle_undo_use", "STAT_PUZZLE_UNDO_USE", progressPercent},
    {"event_quest_open", "STAT_QUEST_OPEN", progressPercent},
    {"event_game_reset", "STAT_GAME_RESET", currentPackage},
    {"e_game_unlocked_for_mana", "STAT_EPISODE_UNLOCKED_FOR_MANA", unlockedEpisode},
    {"e_start_mini_games", "STAT_START_MINI_GAME", encodedPayload},
    {"e_finish_mini_games", "STAT_FINISH_MINI_GAME", payload},
    {"event_teaser_shown", "STAT_TEASER_SHOWN", nothing},
    {"event_teaser_watch_time", "STAT_TEASER_WATCH_TIME", teaserTime},
    {"event_tutorial_complete", "STAT_TUTORIAL_COMPLETE", nothing},
};

// Those that need more than a name and a value

void tellNamedStatistic(const Event& event, StatisticsManager& statistics)
{
    if (const auto* name = event.sender.as<const std::string>())
        statistics.addEvent(*name, urlEncode(textOf(event.data)));
}

void tellCompletion(const Event& event, StatisticsManager& statistics)
{
    const auto* game = event.data.as<Game>();
    const std::string type = game ? game->getEpisodeType() : "";
    if (type == "puzzle" || type == "quest")
        statistics.addEvent("STAT_" + toUpper(type) + "_COMPLETE", gameFlow()->getCurrentGameName());
}

void tellFailedReaction(const Event& event, StatisticsManager&)
{
    const auto* pair = event.data.as<JsonDocument>();
    if (pair)
        Device::instance()->logAnalyticsEvent("STAT_REACTION_FAILED", pair->child("element1").asString() + "_" +
                                                                          pair->child("element2").asString());
}

// The ticket proves the purchase to the server, so it travels as a form and not in the address.
void tellPurchase(const Event& event, StatisticsManager& statistics)
{
    const auto* purchase = event.data.as<JsonDocument>();
    const std::string ticket = purchase ? purchase->child("ticket").asString() : "";
    ofxHttpForm form;
    form.method = HttpPost;
    if (!ticket.empty())
        form.addFormField("ticket", urlEncode(ticket));
    statistics.addRequest("STAT_INAPP_BUY", purchase ? purchase->child("id").asString() : "", form);
}

// In the free game: how far people come on their first evening.
void tellFirstDiscoveries(const Event&, StatisticsManager& statistics)
{
    const std::set<int> told = {6, 7, 8, 9, 10, 15};
    const int opened = gameFlow()->countOpenedElements().opened;
    if (told.contains(opened))
        statistics.addEvent("STAT_ELEMENT_DISCOVERED", std::to_string(opened));
}

std::map<std::string, Handler> makeHandlers()
{
    std::map<std::string, Handler> handlers = {
        {"event_common_send_stat_cstring", tellNamedStatistic},
        {"event_game_complete", tellCompletion},
        {"event_element_reaction_failed", tellFailedReaction},
        {"event_inapp_buy", tellPurchase},
    };
    if (Device::instance()->getGameType() == FreeGame)
        handlers["event_element_discovered"] = tellFirstDiscoveries;
    for (const auto& [event, statistic, value] : plainStatistics)
    {
        handlers[event] = [statistic, value](const Event& sent, StatisticsManager& statistics)
        {
            if (const Value amount = value(sent))
                statistics.addEvent(statistic, *amount);
        };
    }
    return handlers;
}
}

StatisticsEventListener::StatisticsEventListener(StatisticsManager& statistics)
    : statistics(statistics), handlers(makeHandlers())
{
    for (const auto& [event, handler] : handlers)
        EventDispatcher::instance().subscribe(event, this);
}

bool StatisticsEventListener::onEvent(const Event& event)
{
    handlers.at(event.name)(event, statistics);
    return false;
}

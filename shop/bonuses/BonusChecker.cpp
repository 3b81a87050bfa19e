/*
 * Follows each free bonus that waits in the setting state "check" until it is granted or refused.
 * Game events drive it: onEvent starts checks, a social network or a BonusHandler answers at once
 * or later, and the answer finds its entry again by the bonus key. A granted bonus is marked as
 * completed before its reward box is shown. The same events also lead to offers to connect a
 * network, rewards for connecting one and the schedule of the daily bonus. Boxes stay owned here
 * after they close, since dialogs report back while they are still running.
 */
#include "shop/bonuses/BonusChecker.h"

#include "core/Clock.h"
#include "core/Config.h"
#include "core/Device.h"
#include "core/Strings.h"
#include "game/ReactionMessage.h"
#include "game/state/GameFlow.h"
#include "goods/CommodityManager.h"
#include "online/social/SocialHandler.h"
#include "shop/rewards/MessageBoxFacebookGreeting.h"
#include "shop/rewards/ShopBonusMessageBox.h"
#include "ui/Layout.h"
#include "ui/Screens.h"

#include <functional>

namespace
{
const char* const layoutChanged = "event_layout_did_change";

uint32_t getTime()
{
    return static_cast<uint32_t>(currentTime());
}

// A network that the player may connect for a reward
struct Network
{
    const char* name;
    const char* isEnabled;    // settings
    const char* lastLogout;
    const char* message;
    // Asked at each offer, since a login can change while the game runs.
    std::function<bool()> isThere;
};
// The name has several uses: "facebook" picks the file message_box_connect_facebook.xml and the
// pack "facebook_login", and it has to equal the text of the connection event.
const Network networks[] = {
    {"googleplus", "social_net_google_plus_login_enable", "social_net_google_plus_logout_time",
     "MESSAGEBOX_GP_CONNECT_REWARD",
     [] { return Device::instance()->hasSocialNetwork() && !Device::instance()->hasSocialNetwork()->isLoggedIn(); }},
    {"facebook", "facebook_login_enable", "facebook_last_logout", "MESSAGEBOX_FB_CONNECT_REWARD",
     [] { return Device::instance()->hasFacebookSupport(); }},
};

// Not to somebody who has left it only this week.
bool isOfferable(const Network& network)
{
    const uint32_t week = 7 * 24 * 3600;
    // A stored logout time of 0 gives a span far beyond a week, so the network may be offered. A
    // logout exactly 604800 seconds ago is still too recent.
    const uint32_t sinceLogout = static_cast<uint32_t>(systemSeconds()) - config().getInt(network.lastLogout);
    return config().getBool(network.isEnabled) && !config().getBool("social_net_config_hidden") && network.isThere() &&
           sinceLogout > week;
}
}

// Only "check" makes the checker act on a bonus. With the key "shop_bonus_3", Completed and
// withTime, "shop_bonus_3_state" becomes "completed" and "shop_bonus_3_last_use" the present time.
// Check leaves the time as it is, and Offered sets it to 0.
void setShopBonusState(const std::string& bonusKey, BonusState state, bool withTime)
{
    const std::string stateKey = bonusKey + "_state", lastUse = bonusKey + "_last_use";
    config().setString(stateKey, state == BonusState::Completed ? "completed"
                                 : state == BonusState::Check   ? "check"
                                                                : "");
    if (state == BonusState::Offered)
        config().setInt(lastUse, 0);
    else if (state == BonusState::Completed && withTime)
        config().setInt(lastUse, getTime());
}

BonusChecker::BonusChecker()
{
    addToReloadList(this);
}

// Defined here because the header only declares the box classes, and their unique_ptr members need
// the full types to delete them.
BonusChecker::~BonusChecker() = default;

// May run many times: a handler's perform sets its bonus to "check" and then calls this to have it
// picked up.
void BonusChecker::init()
{
    reloadBonuses();
    for (const char* event :
         {layoutChanged, "event_element_reaction", "event_element_discovered", "event_force_check_bonus",
          "event_daily_bonus_receive", "event_social_net_connection_success"})
        EventDispatcher::instance().subscribe(event, this);
}

void BonusChecker::reload()
{
    // Unlike reloadBonuses, this drops the entries in Checking too, together with their handlers.
    entries.clear();
    init();
}

void BonusChecker::reloadBonuses()
{
    // Entries in Checking stay, because their answer will look for them. Refused ones go and may
    // come back below as Idle, which gives them another chance.
    std::erase_if(entries, [](const auto& entry) { return entry.second.state != Checking; });
    for (const std::string& key : config().getShopBonuses())
    {
        if (config().getString(key + "_state") != "check" || entries.contains(key))
            continue;
        entries[key].definition = std::make_unique<JsonDocument>(config().getString(key));
        // Set only when an entry was added; onEvent then starts no unforced check within the same
        // second.
        loadTime = getTime();
    }
}

bool BonusChecker::onEvent(const Event& event)
{
    const auto* const text = event.data.as<std::string>();
    const bool isForced = event.name == "event_force_check_bonus";
    // Any subscribed event is an occasion to check. Only a forced check takes the text as a class
    // name, since in other events it means something else, such as a network. A forced check
    // without text covers all classes.
    if (isForced || getTime() != loadTime)
        checkBonuses(isForced ? text : nullptr);

    if (event.name == "event_element_reaction")
        config().setInt("db_last_reaction", getTime());
    else if (event.name == "event_element_discovered")
        config().setInt("db_last_element_open", getTime());
    else if (event.name == "event_daily_bonus_receive")
        onDailyBonusReceived();
    else if (event.name == "event_social_net_connection_success" && text)
        rewardConnection(*text);
    else if (const auto* const screen = event.data.as<Layout>(); screen && event.name == layoutChanged)
        offerConnections(*screen);
    return false;
}

// Checks

void BonusChecker::checkBonuses(const std::string* onlyClass)
{
    std::vector<std::string> keys;    // an answer at once changes the list
    for (const auto& [key, entry] : entries)
        if (!onlyClass || entry.definition->child("class").asString() == *onlyClass)
            keys.push_back(key);
    for (const std::string& key : keys)
    {
        // Looked up anew for each key, as an earlier handler may have answered at once and had its
        // entry erased.
        const auto entry = entries.find(key);
        if (entry != entries.end() && entry->second.state == Idle && startCheck(key, entry->second))
            return;    // one question at a time
    }
}

bool BonusChecker::startCheck(const std::string& key, BonusEntry& entry)
{
    const std::string type = entry.definition->child("type").asString();
    // The entry may be gone when askHandler returns, so it is not touched again. The result is
    // false, so the loop in checkBonuses goes on to the next bonus.
    if (type == "custom")
        return askHandler(key, entry), false;
    // A player who is not logged in leaves the entry Idle, and a later event tries again.
    if ((type != "facebook" && type != "twitter") || !isSocialNetworkLoggedIn(type))
        return false;

    entry.state = Checking;
    SocialRequest request;
    request.set(type, type == "facebook" ? "check_like" : "check_follow", "",
                Device::instance()->getLink(entry.definition->child("uri").asString()));
    // The tag brings the key back with the answer, and onSocialCheckDone finds the entry by it.
    request.tag = key;
    sendSocialRequest(request,
                      [](const SocialRequest& answered, bool failed, const std::string&)
                      {
                          // The answer may come after this checker is gone, so the present one is
                          // looked up instead of capturing this.
                          if (BonusChecker* const checker = getBonusChecker())
                              checker->onSocialCheckDone(answered, failed);
                      });
    return true;
}

void BonusChecker::askHandler(const std::string& key, BonusEntry& entry)
{
    entry.handler = createObject<BonusHandler>(entry.definition->child("class").asString());
    // Without an object for the class the entry stays Idle.
    if (!entry.handler)
        return;
    // Has to be set before check, which may answer at once: onHandlerCheckDone ignores entries
    // that are not in Checking.
    entry.state = Checking;
    entry.handler->init(entry.definition->root());
    entry.handler->check(key,
                         [](const std::string& answered, int result, const std::string&)
                         {
                             if (BonusChecker* const checker = getBonusChecker())
                                 checker->onHandlerCheckDone(answered, result);
                         });
}

void BonusChecker::onSocialCheckDone(const SocialRequest& request, bool failed)
{
    const auto entry = entries.find(request.tag);
    if (entry == entries.end() || entry->second.state != Checking)
        return;
    // Set before the tests below, so that a failure, a "no" or a missing pack leaves the bonus at
    // rest until reloadBonuses runs.
    entry->second.state = Refused;
    const bool isWaitedFor = config().getString(request.tag + "_state") == "check";    // by whoever plays now
    if (failed || request.result != "true" || !isWaitedFor)
        return;

    const JsonDocument& definition = *entry->second.definition;
    const std::string type = definition.child("type").asString();
    BonusPack* const pack = getCommodities()->getBonusPack(definition.child("id").asString());
    if (pack)
        pack->stat = type;
    if (grantBonus(request.tag, pack, "SHOP_BONUS_MESSAGEBOX_" + toUpper(type)))
        entries.erase(entry);
}

void BonusChecker::onHandlerCheckDone(const std::string& key, int result)
{
    const auto entry = entries.find(key);
    if (entry == entries.end() || entry->second.state != Checking)
        return;
    // NotDue leads back to Idle, so a later event asks again; Failed rests until the bonuses are
    // reloaded.
    entry->second.state = result == BonusHandler::Failed ? Refused : Idle;
    // Taken out of the entry but kept until this function ends, because the pack lies inside the
    // handler. It is deleted while its own call is still running, so a handler must not use its
    // members after it has answered.
    const std::unique_ptr<BonusHandler> handler = std::move(entry->second.handler);
    const bool isGranted =
        result == BonusHandler::Due && grantBonus(key, handler->getBonusPack(), handler->getRewardMessage());
    // A handler may have completed the bonus itself without a reward, and then the entry goes too.
    // Due without a pack leaves the state at "check", and the entry stays.
    if (isGranted || config().getString(key + "_state") != "check")
        entries.erase(entry);
}

// Once, and only what the player still waits for.
bool BonusChecker::grantBonus(const std::string& key, BonusPack* pack, const std::string& messageKey)
{
    if (!pack || config().getString(key + "_state") != "check")
        return false;
    // Done before the box is shown, so a second attempt for the same key finds "completed" and
    // gives nothing.
    setShopBonusState(key, BonusState::Completed, true);
    showReward(nullptr, pack, messageKey, nullptr);
    return true;
}

// Connected networks

void BonusChecker::offerConnections(const Layout& screen)
{
    const int opened = gameFlow() ? gameFlow()->getMainGameProgress().mainGame : 0;
    const char* const nextShow = "social_net_messagebox_game_progress_next_show";
    // With 30 as the progress, 20 as the next show and a threshold of 15, the boxes may come now
    // and the next show becomes 45.
    const bool isTime = static_cast<uint32_t>(opened) >= config().getInt(nextShow);
    if (!isTime || screen.layoutId == "MainMenu" || isReactionShown())
        return;
    for (const Network& network : networks)
    {
        // Entries in connectBoxes are not removed while the checker lives, so a network is offered
        // once at most in that time.
        if (connectBoxes.contains(network.name) || !isOfferable(network) || isSocialNetworkLoggedIn(network.name))
            continue;
        auto box = std::make_unique<MessageBoxFacebookGreeting>("message_box/message_box_connect_" +
                                                                std::string(network.name) + ".xml");
        fillMessageBox(box.get(), box.get(), 0, "", " ", "");
        connectBoxes[network.name] = std::move(box);
        config().setInt(nextShow, opened + config().getInt("social_net_messagebox_game_progress_threshold"));
    }
}

// Each name goes to the statistics, but a reward also needs an entry in networks, a pack such as
// "facebook_login" and a network that is still offerable.
void BonusChecker::rewardConnection(const std::string& name)
{
    sendTextEvent("event_stat_social_net_connected", nullptr, name);
    for (const Network& network : networks)
    {
        BonusPack* const pack = getCommodities()->getBonusPack(name + "_login");
        if (name == network.name && pack && isOfferable(network))
            showReward(nullptr, pack, network.message, nullptr);
    }
}

// The next one is due 20 hours after this one was, however late the player comes.
void BonusChecker::onDailyBonusReceived()
{
    const uint32_t wait = 20 * 3600;
    const uint32_t lastDay = 5;
    Config& settings = config();
    const bool isFirst = settings.getInt("db_first") == 0;
    const uint32_t day = isFirst ? 1 : settings.getInt("db_current_day");
    if (isFirst)
        settings.setInt("db_first", getTime());
    // Counts from the former due time: due at 100000 and received at 150000, the next one is due
    // at 172000. Only the first counts from now.
    settings.setInt("db_next", (isFirst ? getTime() : settings.getInt("db_next")) + wait);
    // The first call stores day 2, and day 5 is followed by day 1.
    settings.setInt("db_current_day", day < lastDay ? day + 1 : 1);
    settings.save();
}

// The boxes that hand something over

bool BonusChecker::showReward(const BonusPack* bought, const BonusPack* bonus, const std::string& messageKey,
                              DialogDelegate* delegate)
{
    const BonusPack* const told = bonus ? bonus : bought;
    if (told && told->getAmount("mana") != 0)
        sendStatistic("STAT_MANA_REWARD_RECEIVED", told->toJson());

    // Closed boxes are deleted here and not in dialogClosed, where the dialog would still be in
    // the middle of its own call.
    std::erase_if(rewardBoxes, [](const auto& shown) { return shown.second.isClosed; });
    auto made = std::make_unique<ShopBonusMessageBox>();
    ShopBonusMessageBox& box = *made;
    // Entered before the box is filled and shown, because dialogShown finds the delegate through
    // this map.
    rewardBoxes[&box] = {std::move(made), delegate};
    box.setContents(bought, bonus, messageKey);
    // The goods are given before the box is put up, so they do not depend on how or when the
    // player closes it.
    box.giveGoods();
    fillMessageBox(&box, this, 0, "", "DISMISS", "");
    return true;
}

void BonusChecker::dialogShown(Dialog* dialog, DialogTag tag)
{
    const auto shown = rewardBoxes.find(dialog);
    // The delegate may be null, as it is for the rewards that this class shows by itself.
    if (shown != rewardBoxes.end() && shown->second.delegate)
        shown->second.delegate->dialogShown(dialog, tag);
}

void BonusChecker::dialogClosed(Dialog* dialog, DialogTag tag)
{
    const auto shown = rewardBoxes.find(dialog);
    if (shown == rewardBoxes.end())
        return;
    if (shown->second.delegate)
        shown->second.delegate->dialogClosed(dialog, tag);
    // Set after the delegate was told: if the delegate shows another reward from there, showReward
    // must not delete this box yet, or the iterator would dangle.
    shown->second.isClosed = true;    // the next reward clears it away
}

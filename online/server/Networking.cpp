/*
 * Sends signed commands to the game server and acts on the answers. Each command becomes a query
 * that starts with "?cmd=", describes game and device, and gets a signature on its way out. The
 * reply is recognised by the command in its URL: settings and banners go to the delegate, while a
 * reward total is turned into new mana. Two saved counters carry the reward from reply to message
 * box.
 */
#include "online/server/Networking.h"

#include "core/Clock.h"
#include "core/Config.h"
#include "core/Crypto.h"
#include "core/Device.h"
#include "core/EventDispatcher.h"
#include "core/SchedulerTime.h"
#include "core/Services.h"
#include "core/Url.h"
#include "game/OpenedElementsManager.h"
#include "goods/BonusPackReward.h"
#include "goods/CommodityManager.h"
#include "ui/text/Localization.h"

#include <charconv>

namespace
{
const std::string manaTotal = "social_net_reward_mana_total";    // as the server counts it
const std::string manaToShow = "social_net_reward_mana_temp";    // the player has it, and hasn't heard of it
}

std::string describeGame(const std::string& gameType)
{
    const Device& device = *Device::instance();
    return "udid=" + device.getUDID() + "&version=" + device.getVersion() + "&platform=" + device.getPlatform() +
           "&store=" + device.getStore() + "&game_type=" + gameType + "&game_id=" + device.getGameID() +
           device.getGameIDSuffix();
}

std::string Networking::buildCommonQuery()
{
    return describeGame(Device::instance()->getGameTypeName());
}

std::string signServerQuery(const std::string& query)
{
    // The salt goes into the hash but not into the query. The hash covers the query exactly as it
    // stands here, so fields have to be complete before signing.
    return "&sig=" + md5Hex(query + getService("game_server_salt"));
}

void sendSigned(ofxHttpForm form)
{
    // Only the query is signed, not the address before it. The form is a copy, so the caller's own
    // stays unsigned and can be sent again later.
    form.action = getService("game_server_address") + form.action + signServerQuery(form.action);
    ofxHttpUtils::instance().addForm(form);
}

void Networking::request(const std::string& command, const std::string& fields)
{
    ofxHttpForm form;
    // The reply handlers look for "?cmd=" and the name in the URL, so the command has to stay
    // first. Extra fields are joined on as they are and must bring their own "&".
    form.action = "?cmd=" + command + "&" + buildCommonQuery() + fields;
    form.listener = this;
    sendSigned(form);
}

void Networking::startGame()
{
    const Device& device = *Device::instance();
    Localization* const texts = Localization::instance();
    const std::string language = texts ? texts->resolveLanguage(texts->getCurrentLanguage()) : "EN";
    const OpenedElementsManager* const opened = getOpenedElements();

    request("start_game", "&token=" + urlEncode(device.getPushToken()) + "&lang=" + language +
                              "&region=" + urlEncode(device.getRegion()) +
                              "&timestamp=" + std::to_string(static_cast<uint32_t>(currentTime())) +
                              "&timezone=" + device.getTimeZone() +
                              "&tags=" + "&progress=" + std::to_string(opened ? opened->getDiscoveredCount() : 0) +
                              "&device=" + urlEncode(device.getDeviceDesc()) + "&scr=" + device.getDeviceResolution());
}

void Networking::requestConfig()
{
    request("get_config");
}

void Networking::requestReward()
{
    request("reward");
}

void Networking::setToken()
{
    request("set_token", "&token=" + urlEncode(Device::instance()->getPushToken()));
}

void Networking::onSuccess(const ofxHttpResponse& response)
{
    if (response.status != 200)
        return;
    const auto answers = [&](const char* command) { return response.url.find(command) != std::string::npos; };
    if (answers("?cmd=get_config"))
        delegate.onConfigReceived(response.body);
    else if (answers("?cmd=start_game"))
        delegate.onBannersReceived(response.body);
    else if (answers("?cmd=reward"))
        receiveReward(response.body);
}

void Networking::onFailure(const ofxHttpResponse& response)
{
    if (response.url.find("?cmd=get_config") != std::string::npos)
        delegate.onConfigReceived("");
}

// Signs, spaces and numbers beyond 32 bits are refused: "250" passes, while "", "-5", "250 " and
// "4294967296" fail. After a failure total is not to be used, as "12x" leaves 12 in it.
bool readServerTotal(const std::string& text, uint32_t& total)
{
    const char* const end = text.data() + text.size();
    const auto [rest, error] = std::from_chars(text.data(), end, total);
    return error == std::errc() && rest == end;
}

// The server tells how much it has granted in all; what is new since the last time is the player's.
void Networking::receiveReward(const std::string& text)
{
    Config& settings = config();
    uint32_t total = 0;
    if (!readServerTotal(text, total) || total <= settings.getInt(manaTotal))
        return;

    // With 500 from the server and 300 remembered, 200 is new; if 50 still waited to be shown, the
    // box will tell of 250. The same reply again finds 500 remembered and changes nothing.
    uint32_t granted = total - settings.getInt(manaTotal);
    if (Commodity* mana = findCommodity("mana"))
        mana->add(granted, false);
    settings.setInt(manaToShow, settings.getInt(manaToShow) + granted);
    getScheduler()->schedule(this, 0, 0);
    sendEvent("event_mana_reward_received", this, &granted);
    settings.setInt(manaTotal, total);
}

void Networking::onTimer(double)
{
    const uint32_t granted = config().getInt(manaToShow);
    Commodity* const mana = findCommodity("mana");
    if (granted == 0 || !mana)
        return;

    // The pack is reused, so without this reset the items of an earlier reward would be listed
    // again.
    rewardPack = {};
    rewardPack.stat = "serverreward";
    rewardPack.needApply = false;    // the player has it already
    rewardPack.items.push_back({mana, static_cast<int>(granted)});
    // The counter is cleared only when the box was shown; otherwise the amount stays and joins the
    // next reward.
    if (showBonusPackReward(nullptr, &rewardPack, "SERVER_REWARD_BONUS_MESSAGEBOX", nullptr))
        config().setInt(manaToShow, 0);
}

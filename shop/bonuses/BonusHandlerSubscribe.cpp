/*
 * Rewards a subscription by mail. perform opens a mail and marks the bonus as waiting; check later
 * asks the game server about this device, and the reply becomes one answer to the BonusChecker.
 * The setting "offer_subscribe" remembers that the reward was due once, so it does not become due
 * again.
 */
#include "shop/bonuses/BonusHandlerSubscribe.h"

#include "core/Config.h"
#include "core/Device.h"
#include "core/Services.h"
#include "goods/CommodityManager.h"
#include "platform/http/ofxHttpUtils.h"
#include "shop/bonuses/BonusChecker.h"

#include <utility>

void BonusHandlerSubscribe::init(JsonNodeRef bonus)
{
    const BonusPack* const reward = findBonusPack(bonus.child("id").asString());
    // The pack then stays empty, getBonusPack returns null and grantBonus refuses.
    if (!reward)
        return;
    pack = *reward;
    if (pack->stat.empty())
        pack->stat = "subscribe";
}

void BonusHandlerSubscribe::perform(const std::string& bonusKey)
{
    // Has to come before init, which picks up only bonuses in the state "check".
    setShopBonusState(bonusKey, BonusState::Check);
    if (getBonusChecker())
        getBonusChecker()->init();
    Device& device = *Device::instance();
    device.sendMail(config().getString("offer_subscribe_email"), "Subscribe", "{" + device.getUDID() + "}");
}

void BonusHandlerSubscribe::check(const std::string& bonusKey, ResultCallback done)
{
    // The response does not name the bonus, so the key is kept until it arrives.
    checkedKey = bonusKey;
    tellResult = std::move(done);
    ofxHttpUtils::instance().addUrl(
        getService("game_server_address") + "?cmd=check_email&udid=" + Device::instance()->getUDID(), this);
}

void BonusHandlerSubscribe::onSuccess(const ofxHttpResponse& response)
{
    if (response.status < 200 || response.status > 299)
        return onFailure(response);
    if (config().getString(checkedKey + "_state") != "check")
        return answer(Failed, "");    // whoever plays by now has asked for nothing, and may still do so

    // Another status from 200 to 299, such as 204, does not confirm, nor does the body "0".
    const bool isConfirmed = response.status == 200 && response.body != "0";
    const bool hadReward = config().getBool("offer_subscribe");
    if (isConfirmed && !hadReward)
    {
        config().setBool("offer_subscribe", true);
        return answer(Due, "");    // it is completed by whoever grants it, and only while it is waited for
    }
    // Reached when the subscription is not confirmed or was rewarded before; the bonus is
    // completed without a pack.
    setShopBonusState(checkedKey, BonusState::Completed, true);
    isConfirmed ? answer(NotDue, "greed is very bad") : answer(Failed, "");
}

void BonusHandlerSubscribe::onFailure(const ofxHttpResponse& response)
{
    answer(Failed, response.reason);
}

void BonusHandlerSubscribe::answer(int result, const std::string& text)
{
    const ResultCallback tell = std::move(tellResult);    // it may delete this object
    // The key is passed as a copy, since the member goes away if the call deletes this handler.
    if (tell)
        tell(std::string(checkedKey), result, text);
}

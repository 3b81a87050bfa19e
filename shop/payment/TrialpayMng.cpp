/*
 * Polls for earned mana and hands it out through the reward box. The address is built once, before
 * the constructor's begin() starts the polling; a reply with status 200 then goes through
 * onSuccess() to grantMana(). What the box couldn't show stays in owed and is tried again with the
 * next such reply.
 */
#include "shop/payment/TrialpayMng.h"

#include "core/Config.h"
#include "core/Services.h"
#include "core/Strings.h"
#include "goods/BonusPackReward.h"
#include "goods/CommodityManager.h"
#include "platform/http/XsolloRequest.h"

#include <utility>

static std::string makeAddress()
{
    std::map<std::string, std::string> fields = paymentPollFields();
    fields["amount"] = "0";
    return appendQueryFields(getService("game_server_address") + "?cmd=get_ads_reward&ads=trialpay", fields);
}

TrialpayMng::TrialpayMng() : address(makeAddress())
{
    begin();
}

TrialpayMng::~TrialpayMng()
{
    stopThread();
}

int TrialpayMng::getPause() const
{
    return 20'000;
}

void TrialpayMng::onSuccess(const ofxHttpResponse& response)
{
    if (response.status != 200)
        return;
    const std::vector<std::string> pieces = splitString(response.body, " ,", true);
    // An empty body counts as 0, so a reply without news still retries the debt. With 50 owed and
    // "30" in the reply, 80 is tried; owed is 0 by then, and grantMana() puts the whole 80 back if
    // it fails.
    grantMana((pieces.empty() ? 0 : ofToInt(pieces[0])) + std::exchange(owed, 0));
}

void TrialpayMng::grantMana(int amount)
{
    Commodity* const mana = findCommodity("mana");
    if (amount <= 0)
        return;

    BonusPack pack;
    pack.name = "mana";
    if (mana)
        pack.items.push_back({mana, amount, true});
    if (mana && showBonusPackReward(&pack, nullptr, "SHOP_INAPP_SUCCESS_MESSAGE", nullptr))
        config().save();    // the server tells it only once
    else
        owed += amount;
}

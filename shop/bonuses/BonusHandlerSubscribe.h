/*
 * Offers a pack as a reward as long as there is one, with fixed texts and icon. The result of
 * check() hangs on the server's reply.
 */
#pragma once

#include "platform/http/ofxHttpEventListener.h"
#include "shop/bonuses/BonusHandler.h"

// "bonus_subscribe": for a subscription by mail, which the game server knows of. It is rewarded once.
class BonusHandlerSubscribe : public BonusHandler, public ofxHttpEventListener
{
public:
    void init(JsonNodeRef bonus) override;
    // Without a pack there is nothing to give, and the list then leaves the bonus out.
    bool isAvailable() const override { return pack.has_value(); }
    std::string getButtonText() const override { return "SHOP_BONUS_BTN_SUBSCRIBE"; }
    std::string getDescText() const override { return "SHOP_BONUS_DESC_SUBSCRIBE"; }
    std::string getIconName() const override { return "SUBSCRIBE"; }
    std::string getRewardMessage() const override { return "SHOP_BONUS_MESSAGEBOX_SUBSCRIBE"; }
    void perform(const std::string& bonusKey) override;
    void check(const std::string& bonusKey, ResultCallback done) override;

    void onSuccess(const ofxHttpResponse& response) override;
    void onFailure(const ofxHttpResponse& response) override;

private:
    void answer(int result, const std::string& text);

    std::string checkedKey;
    // Kept beyond check(), since the result is told when the reply comes.
    ResultCallback tellResult;
};

/*
 * Plays the server's replies to a handler that is made anew for every question. The settings
 * outlive the handlers, so the order of the questions matters: what one reply leaves behind
 * decides how the next is taken.
 */
#include "shop/bonuses/BonusHandlerSubscribe.h"
#include "platform/http/ofxHttpUtils.h"
#include "shop/ShopFixture.h"

struct BonusHandlerSubscribeTest : testing::Test, ShopFixture
{
    // What comes of the server's reply
    std::string ask(int status, const std::string& body, bool playersChange = false)
    {
        config.setString("shop_bonus_1_state", "check");
        BonusHandlerSubscribe handler;
        const JsonDocument bonus(R"({"id": "gift"})");
        handler.init(bonus.root());
        std::string answer;
        // Notes the state at the moment the result is told: "0 check" means that the handler
        // itself didn't complete the bonus.
        handler.check("shop_bonus_1", [&](const std::string&, int result, const std::string&)
                      { answer = std::to_string(result) + " " + config.getString("shop_bonus_1_state"); });
        // Comes between question and reply.
        if (playersChange)
            config.setString("shop_bonus_1_state", "");
        handler.onSuccess({status, "", body, "", ""});
        return answer;
    }

    ofxHttpUtils requests;
};

TEST_F(BonusHandlerSubscribeTest, aSubscriptionIsRewardedOnce)
{
    EXPECT_EQ(ask(500, "1"), "1 check");
    for (const char* reply : {"0", "1"})
        EXPECT_EQ(ask(200, reply, true), "1 ") << "the next player is still offered it";
    EXPECT_EQ(ask(200, "0"), "1 completed");
    EXPECT_EQ(ask(200, "1"), "0 check") << "completed by whoever grants it";
    EXPECT_EQ(ask(200, "1"), "-1 completed");
}

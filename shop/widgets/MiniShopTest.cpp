/*
 * Tests two ways to get goods: buying through a MiniShop request, and light as the return for an
 * advertisement. Both send the events that the game would send, then look at the amounts and
 * settings that result.
 */
#include "core/JEvent.h"
#include "shop/ShopScreenFixture.h"
#include "shop/rewards/AdGlowListener.h"

using MiniShops = ShopScreenFixture;

TEST_F(MiniShops, sellWhatWasAskedForWhenTheBoxWasOpened)
{
    config.setInt("price_shop_hint1", 100);    // for three
    setMana(500);
    // Taken before the sale, so that the checks do not depend on what the player starts with.
    const uint32_t hints = good("hint1").getAmount(), undos = good("undo1").getAmount();
    load(R"(<Widget><MiniShop event="e_ask"/></Widget>)");
    sendJsonEvent("e_ask", nullptr, R"({"commodity": "hint1", "qty": 2})");
    EXPECT_EQ(box.getPrice(), "66") << "whole mana for each";
    sendJsonEvent("e_ask", nullptr, R"({"commodity": "undo1"})");    // too late for this box
    box.answer(JMessageBox::LeftButton);
    EXPECT_EQ(good("hint1").getAmount(), hints + 2);
    EXPECT_EQ(getMana(), 434u);
    EXPECT_EQ(good("undo1").getAmount(), undos);

    // An unknown good opens no box, so the answer must not cost anything. The request after it
    // shows that the shop still sells.
    sendJsonEvent("e_ask", nullptr, R"({"commodity": "nonsense"})");
    box.answer(JMessageBox::LeftButton);
    EXPECT_EQ(getMana(), 434u);
    sendJsonEvent("e_ask", nullptr, R"({"commodity": "undo1"})");
    box.answer(JMessageBox::LeftButton);
    EXPECT_GT(good("undo1").getAmount(), undos);
}

// Light is a matter only in some kinds of the game.
class LightAds : public ShopScreenFixture
{
protected:
    struct LightDevice : GameFiles
    {
        using GameFiles::GameFiles;
        int getGameType() const override { return F2pGame; }
    } lightDevice{device};
    // Declared after the device, so it is made later and destroyed earlier.
    AdGlowListener listener;
};

TEST_F(LightAds, bringAsMuchLightAsTheyPromiseAndNoMoreThanFits)
{
    const struct
    {
        const char* answer;
        uint32_t power;
    } cases[] = {{"glow:2", 40}, {"glow:", 20}, {"glow:-1", 20}, {"glow:x", 20}, {"glow:4000000000", 100}, {"", 20}};
    // The power is set back to 20 before each answer. A missing, negative or unreadable number
    // must leave it there, and one beyond the range of a signed 32-bit integer must stop at 100.
    for (const auto& [answer, power] : cases)
    {
        config.setInt("initgame_params_light_power", 20);
        sendTextEvent("event_ad_glow_return", nullptr, answer);
        EXPECT_EQ(config.getInt("initgame_params_light_power"), power) << answer;
    }
}

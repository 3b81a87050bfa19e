/*
 * Feeds the listener rules for "hint2" through the config and checks when an advertisement may be
 * offered and what follows once it was watched. The fixture's device counts as a paid game, which
 * may advertise, until a test changes its type.
 */
#include "progression/hints/AdHintListener.h"

#include "core/Clock.h"
#include "core/TestEar.h"
#include "goods/GoodsFixture.h"

#include <gtest/gtest.h>

class AdHints : public testing::Test, public GoodsFixture
{
protected:
    AdHints()
    {
        load();
        paid.emplace();
    }
    void setRules(const std::string& rules) { config.setString("ad_hints_config", "{\"hint2\": {" + rules + "}}"); }
    bool isAvailable() { return listener.isAdAvailable("hint2"); }

    struct PaidDevice : FakeDevice
    {
        int getGameType() const override { return type; }
        int type = PaidGame;
    };
    std::optional<PaidDevice> paid;
    AdHintListener listener;
};

TEST_F(AdHints, comeBackWithTimeUpToAsManyAsAreAllowed)
{
    const std::string hoursAgo = std::to_string(systemSeconds() - 2 * 3600);
    const struct
    {
        const char* what;
        std::string rules;
        bool isAvailable;
    } cases[] = {
        {"not allowed", R"("enabled": 0, "max_quantity": 1, "resp_rate": 1)", false},
        {"used just now", R"("enabled": 1, "max_quantity": 3, "quantity": 0, "resp_rate": 3600, "last_use_time": 0)",
         false},
        {"used two hours ago", R"("enabled": 1, "quantity": 0, "resp_rate": 3600, "last_use_time": )" + hoursAgo, true},
        {"never comes back", R"("enabled": 1, "quantity": 0, "resp_rate": 0, "last_use_time": )" + hoursAgo, false},
    };
    // The order of the cases matters: they share one listener, and what a case leaves out stays as
    // an earlier one set it. The third names no maximum and lives on the 3 of the second: 7200 /
    // 3600 regains 2, which is within it.
    for (const auto& [what, rules, available] : cases)
    {
        setRules(rules);
        EXPECT_EQ(isAvailable(), available) << what;
    }
    EXPECT_FALSE(listener.isAdAvailable("hint1")) << "nothing is said about it";
}

TEST_F(AdHints, leaveWhoeverHasBoughtSomethingInPeace)
{
    // Without a last use the time counts from 0, so far more than one is regained and the maximum
    // cuts it to 1.
    setRules(R"("enabled": 1, "max_quantity": 1, "resp_rate": 1)");
    EXPECT_TRUE(isAvailable());
    paid->type = LiteGame;
    EXPECT_FALSE(isAvailable()) << "this kind of the game never advertises";
    paid->type = PaidGame;
    sendEvent("event_inapp_buy");
    EXPECT_FALSE(isAvailable());
    // The pause must be exceeded, not just reached: one second ago is more than 0, while a
    // purchase in this very second would still block.
    config.setInt("ad_hint_inapp_inactive_interval", 0);
    config.setInt("last_inapp_time", static_cast<uint32_t>(systemSeconds() - 1));
    EXPECT_TRUE(isAvailable());
}

TEST_F(AdHints, areUsedAtOnce)
{
    std::string used;
    Ear screen({"event_artifact_use_hint"}, [&](const Event& event) { used = *event.data.as<std::string>(); });
    // Read before both events, so the single step at the end also shows that the unknown good
    // added nothing here.
    const uint32_t before = good("hint2").getAmount();
    sendTextEvent("event_ad_hint_return", nullptr, "nonsense");
    EXPECT_EQ(used, "");
    sendTextEvent("event_ad_hint_return", nullptr, "hint2");
    EXPECT_EQ(used, "hint2");
    EXPECT_EQ(good("hint2").getAmount(), before + 1);
}

#include "shop/offers/OfferWidgets.h"

#include "core/Clock.h"
#include "shop/ShopScreenFixture.h"
#include "ui/widgets/Label.h"

class OfferWidgets : public ShopScreenFixture
{
protected:
    // The starter kit is on sale for a day after the first start.
    void startAgo(int64_t seconds)
    {
        config.setInt("social_net_starter_kit_timeout", 86400);
        config.setInt("notify_first_run_time", static_cast<uint32_t>(systemSeconds() - seconds));
    }
    bool sees(const char* name) { return find<Widget>(name)->isVisible(); }
};

TEST_F(OfferWidgets, showTheStarterKitUntilItsTimeIsUpOrItIsSold)
{
    const std::string layout = R"(<Widget><StarterKitTimer><Widget name="plate"/><Text name="time"/></StarterKitTimer>
        <ShowStarterKit><Widget name="inappStarterKit"/><Widget name="other"/></ShowStarterKit></Widget>)";
    for (const auto& [age, isOnSale] : {std::pair{3600, true}, {86400 + 10, false}})
    {
        startAgo(age);
        load(layout);
        EXPECT_EQ(sees("time"), isOnSale) << age;
        EXPECT_EQ(sees("inappStarterKit"), isOnSale) << age;
        EXPECT_EQ(sees("other"), !isOnSale) << age;
    }

    startAgo(3600);
    load(layout);
    startAgo(86400 + 10);
    root->update(16);
    EXPECT_FALSE(sees("plate"));    // while the player looks on

    startAgo(3600);
    load(layout);
    setStarterKitBought();
    sendEvent("event_inapp_buy");
    EXPECT_TRUE(sees("other") && !sees("inappStarterKit"));
}

TEST_F(OfferWidgets, standInAsManyRowsAsTheyNeed)
{
    load(R"(<Widget><WidgetArrange container="packs" spring="10,20"/><Widget name="packs" width="220" height="1">
        <Widget name="a"><Widget width="100" height="50"/></Widget><Widget name="b"><Widget width="100" height="50"/></Widget>
        <Widget name="c"><Widget width="100" height="50"/></Widget></Widget></Widget>)");
    EXPECT_EQ(find<Widget>("b")->getPosition(), (ofPoint{110, 0, 0}));
    EXPECT_EQ(find<Widget>("c")->getPosition(), (ofPoint{0, 70, 0}));
}

/*
 * Tries the gifts from the settings to the mana that the player gets: through the list and its
 * buttons, through the checker that verifies visits, and through the offer made to somebody short
 * of mana. Time is moved by hand through "now", and screens react at an update, so the tests take
 * both steps in turn. Handlers and networks are replaced by ones whose answer the test gives
 * itself, which lets it change the player or the state between question and answer.
 */
#include "core/FormatTime.h"
#include "core/JEvent.h"
#include "goods/ManaSale.h"
#include "online/social/FakeNetwork.h"
#include "shop/ShopScreenFixture.h"
#include "shop/bonuses/BonusHandlerSubscribe.h"
#include "shop/bonuses/BonusScrollList.h"
#include "shop/bonuses/FreeMana.h"
#include "ui/widgets/Label.h"
#include "ui/widgets/ScrollView.h"

#include <gmock/gmock.h>

// The answer of a bonus handler, which the test gives when it likes.
static BonusHandler::ResultCallback answerLater;

class Gifts : public ShopScreenFixture
{
protected:
    struct NewNetwork : FakeNetwork    // which the player hasn't logged in to
    {
        bool isConnected() const override { return false; }
    };
    // Answers nothing by itself: the callback is put aside, and the test calls it late, twice or
    // after a change.
    struct Handler : BonusHandler
    {
        void check(const std::string&, ResultCallback done) override { answerLater = std::move(done); }
        BonusPack* getBonusPack() override { return getCommodities()->getBonusPack("free_bonus_smallest"); }
    };

    // Replies to itself with "1" as soon as it is asked, so the whole way from check to reward
    // runs within one event.
    struct Subscriber : BonusHandlerSubscribe    // whom the game server knows
    {
        void check(const std::string& bonusKey, ResultCallback done) override
        {
            BonusHandlerSubscribe::check(bonusKey, std::move(done));
            onSuccess({200, "", "1", "", ""});
        }
    };

    // Loads the screen anew, so settings changed before the call are taken in. The update lets the
    // list tell the waiting time.
    void openGifts()
    {
        load("<Widget><Widget xml=\"shop/gifts.xml\"/></Widget>");
        update(16);
    }
    bool sees(const std::string& slot) { return find<Widget>(slot)->isVisible(); }

    ofxHttpUtils requests;
    SocialHandlerQueue socialRequests;
};

// The second press comes before an update and finds the list outdated; the third comes when the
// slot is no longer tied to a bonus. So three presses give 20 mana once.
TEST_F(Gifts, comeOnceADay)
{
    config.setString("shop_bonus_1", R"({"type": "gift", "action": "timed", "id": "daily_gift", "timeout": 86400})");
    setMana(0);
    openGifts();
    EXPECT_TRUE(isFreeBonusWaiting());
    auto* const button = find<JButton>("btn");
    button->click();
    button->click();
    update(16);
    button->click();
    EXPECT_EQ(getMana(), 20u);
    EXPECT_TRUE(sees("stub_image") && !sees("free0"));
    EXPECT_FALSE(isFreeBonusWaiting());

    EXPECT_EQ(find<Label>("next_gift")->getText(), formatTime(86400));
    now += 86400;
    // The first update notices that the waiting is over and marks the list, the second one
    // rebuilds it.
    update(16, 2);    // the player waits for it
    EXPECT_TRUE(sees("free0") && !sees("stub_image"));
    press("btn");
    EXPECT_EQ(getMana(), 40u);

    // The last use now lies 400 days ahead, which must not keep the gift away for that long.
    now -= 400 * 86400;    // the clock was wrong before
    EXPECT_TRUE(isFreeBonusWaiting());
}

// Adds one bonus per round and looks at the last slot, the one most likely to be cut off. After
// scrolling to it, its centre has to lie within the list.
TEST_F(Gifts, haveAPlaceEachHoweverManyThereAre)
{
    for (int number = 1; number <= 6; ++number)
    {
        config.setString("shop_bonus_" + std::to_string(number), R"({"type": "surprise", "id": "daily_gift"})");
        openGifts();
        auto* const list = find<ScrollView>("gifts");
        auto* const last = list->findChildOf<Widget>("free" + std::to_string(number - 1));
        ASSERT_TRUE(last && last->isVisible()) << number;
        EXPECT_TRUE(last->findChildOf<JImage>("free_icon")->getImage()) << "there is none of this type alone";
        list->scrollToChild(last);
        update(50, 60);
        // Taken to the screen and back into the list's own coordinates, so that the scrolled
        // distance is counted.
        const ofPoint place = last->getGlobalTransform().transformPoint(last->getBounds().getCenter());
        EXPECT_TRUE(list->getBounds().inside(list->getGlobalTransform().invert().transformPoint(place))) << number;

        std::vector<float> stalls;    // those that are seen, by their width
        for (int size = 1; auto* const stall = find<Widget>("stall_" + std::to_string(size)); ++size)
            if (stall->isVisible())
                stalls.push_back(stall->getRect().width);
        // Exactly one stall is seen, and it is 20 wider than the list. This holds also for numbers
        // that have no stall of their own.
        EXPECT_THAT(stalls, testing::ElementsAre(list->getRect().width + 20)) << number;
    }
}

TEST_F(Gifts, haveTheWheelAmongThemWhileATurnIsFree)
{
    config.setInt("fortune_free_spin_cooldown", 86400);
    // A last turn at 0 lies longer ago than the cooldown, so the wheel is free; one made just now
    // is not.
    for (const uint32_t lastTurn : {0u, static_cast<uint32_t>(now)})
    {
        config.setInt("fortune_last_free_spin_time", lastTurn);
        openGifts();
        EXPECT_EQ(sees("wheel"), lastTurn == 0);
    }
}

TEST_F(Gifts, areNotOfferedForANetworkThatIsNotSetUp)
{
    // The definition stays the same throughout. What changes the outcome is that the services are
    // set up in between.
    config.setString("shop_bonus_1", R"({"type": "facebook", "action": "checked", "uri": "facebook"})");
    openGifts();
    EXPECT_TRUE(sees("stub_image"));
    setServices("facebook_address http://127.0.0.1\nfacebook_secret secret\n"
                "facebook_login_address http://127.0.0.1\n");
    openGifts();
    EXPECT_TRUE(sees("free0"));
}

TEST_F(Gifts, areToldOfOnceThePlayerHasSeenTheNewElement)
{
    registerFactory<NewNetwork>("facebook");
    setServices("facebook_address http://127.0.0.1\nfacebook_secret secret\n"
                "facebook_login_address http://127.0.0.1\n");
    config.setBool("social_net_config_hidden", false);
    config.setInt("social_net_messagebox_game_progress_next_show", 0);
    // The message must not come before the last of these screens has been shown: the list is still
    // empty at the start of every round, and holds one entry after the loop.
    for (const char* name : {"MainMenu", "Reaction", "ReactionResult", "Groups"})
    {
        EXPECT_TRUE(messages.empty()) << "before " << name;
        sendEvent("event_layout_did_change", nullptr, show(name));
    }
    EXPECT_EQ(messages.size(), 1u);
}

TEST_F(Gifts, areHandedOverOnceHoweverOftenTheTaskIsChecked)
{
    registerFactory<Handler>("test_bonus");
    config.setString("shop_bonus_2", R"({"type": "custom", "class": "test_bonus"})");
    setShopBonusState("shop_bonus_2", BonusState::Check);
    setMana(0);
    checker->init();
    now += 10;
    sendEvent("event_element_discovered");
    // A copy, as another check would overwrite answerLater. This is the answer to the first
    // question, given after the checker was started again.
    const BonusHandler::ResultCallback answer = answerLater;
    checker->init();    // the bonuses have changed meanwhile
    sendEvent("event_element_discovered");
    answer("shop_bonus_2", BonusHandler::Due, "");
    // The same answer twice: the mana stays at 10.
    answer("shop_bonus_2", BonusHandler::Due, "");
    EXPECT_EQ(getMana(), 10u);
    EXPECT_EQ(config.getString("shop_bonus_2_state"), "completed");

    setShopBonusState("shop_bonus_2", BonusState::Check);
    checker->init();
    now += 10;
    sendEvent("event_element_discovered");
    // The bonus is completed by other means before the answer comes, so the answer must not pay a
    // second time.
    setShopBonusState("shop_bonus_2", BonusState::Completed);    // while the handler thinks
    answerLater("shop_bonus_2", BonusHandler::Due, "");
    EXPECT_EQ(getMana(), 10u);
}

TEST_F(Gifts, rewardASubscriptionOnce)
{
    registerFactory<Subscriber>("test_subscription");
    config.setString("shop_bonus_4",
                     R"({"type": "custom", "class": "test_subscription", "id": "free_bonus_smallest"})");
    setMana(0);
    // The second round puts the state back to "check", as if it had never been rewarded. The mana
    // stays at 10 all the same, and the bonus is completed again.
    for (int time = 0; time < 2; ++time)
    {
        setShopBonusState("shop_bonus_4", BonusState::Check);
        checker->init();
        now += 10;
        sendEvent("event_element_discovered");
        EXPECT_EQ(getMana(), 10u) << time;
        EXPECT_EQ(config.getString("shop_bonus_4_state"), "completed") << time;
    }
}

TEST_F(Gifts, ofANetworkAreForWhoeverStillWaitsForThem)
{
    registerFactory<FakeNetwork>("twitter");
    config.setString("shop_bonus_3", R"({"type": "twitter", "id": "free_bonus_smallest"})");
    // The state that the bonus has when the network agrees decides: completed gives nothing, still
    // waiting gives 10.
    for (const auto& [state, mana] : {std::pair{BonusState::Completed, 0u}, {BonusState::Check, 10u}})
    {
        setShopBonusState("shop_bonus_3", BonusState::Check);
        setMana(0);
        // A new checker for each round, so nothing is left over from the one before.
        checker.emplace();
        checker->init();
        now += 10;
        sendEvent("event_element_discovered");
        setShopBonusState("shop_bonus_3", state);    // another player came, who had it before
        FakeNetwork::agree();
        EXPECT_EQ(getMana(), mana);
        socialRequests.clear();
    }
}

TEST_F(Gifts, areAskedForAnewWhenThePlayerChangesMeanwhile)
{
    registerFactory<FakeNetwork>("twitter");
    for (int player = 0; player < 2; ++player)
    {
        // Emptied before the reload, so the assertion below proves that the network was asked
        // again for this player and not just for the first.
        FakeNetwork::agree = nullptr;
        IReload::reloadAll();
        config.setString("shop_bonus_3", R"({"type": "twitter", "id": "free_bonus_smallest"})");
        setShopBonusState("shop_bonus_3", BonusState::Check);
        checker->init();
        now += 10;
        sendEvent("event_element_discovered");
        ASSERT_TRUE(FakeNetwork::agree) << player;
    }
    setMana(0);
    FakeNetwork::agree();
    EXPECT_EQ(getMana(), 10u);
}

TEST_F(Gifts, ofANetworkLeadToItsPage)
{
    const std::string page = "https://facebook.test/quorvane";
    auto& browser = dynamic_cast<FakeDevice&>(*Device::instance());
    registerFactory<FakeNetwork>("facebook");
    setServices("facebook_address http://127.0.0.1\nfacebook_secret secret\n"
                "facebook_login_address http://127.0.0.1\n");
    config.setString("shop_bonus_1", R"({"type": "facebook", "action": "checked", "uri": "facebook"})");
    // An empty link takes the bonus off the list, even though the network is set up.
    browser.links["facebook"] = "";
    openGifts();
    EXPECT_TRUE(sees("stub_image")) << "there is no page to visit";

    browser.links["facebook"] = page;
    openGifts();
    press("btn");
    EXPECT_THAT(browser.openedUrls, testing::ElementsAre(page));

    // Now the player isn't logged in. The bonus is still on offer from the first press, but the
    // page has to wait for the login event.
    registerFactory<NewNetwork>("facebook");
    press("btn");
    EXPECT_EQ(browser.openedUrls.size(), 1u);
    sendTextEvent("event_social_net_connection_success", nullptr, "facebook");
    EXPECT_THAT(browser.openedUrls, testing::ElementsAre(page, page));
}

TEST_F(Gifts, areWhatWhoeverIsShortOfManaIsLedTo)
{
    // Not used by name below, yet the offers lead to the screens that it finds.
    const FreeMana freeMana;
    ManaSale sale;
    setMana(0);
    config.setInt("fortune_free_spin_cooldown", 86400);
    config.setString("shop_bonus_1", R"({"type": "gift", "action": "timed", "id": "daily_gift", "timeout": 86400})");
    for (const char* screen : {"ShopGifts", "Fortune"})
    {
        sale.offer({.price = 10});
        EXPECT_EQ(messages.back(), "SHOP_NO_MANA_GIFTS");
        box.answer(JMessageBox::LeftButton);
        EXPECT_EQ(layoutChanges.back().first, screen);
        // Takes the gift away, so the second round is led to the wheel instead. Once that has been
        // turned too, the message names no gifts.
        setShopBonusState("shop_bonus_1", BonusState::Completed, true);
    }
    config.setInt("fortune_last_free_spin_time", static_cast<uint32_t>(now));
    sale.offer({.price = 10});
    EXPECT_EQ(messages.back(), "SHOP_NO_MANA") << "there is nothing but play";
}

/*
 * Plays the sale and the advertisement through events and answered boxes, with a main episode and
 * one locked quest written by the fixture. Messages are counted to see whether a box came up, and
 * the mana left shows what was charged. The clock, the layout and the config are set by hand, and
 * a newly built seller stands for a new start of the program.
 */
#include "shop/purchases/UnlockGameWidget.h"

#include "core/JEvent.h"
#include "core/TestServices.h"
#include "game/GameFixture.h"
#include "game/IQuorvGame.h"
#include "ui/TestBox.h"

#include <gtest/gtest.h>

#include <optional>

class UnlockGame : public testing::Test, public WithTestBox<GameFixture>
{
protected:
    UnlockGame()
    {
        write("quorvane.xml", R"(<Game><Package name="main" file="main.xml" unlocked="1"/>
            <Package name="quest" file="quest.xml"/></Game>)");
        writeEpisode("main", "<GameType>main</GameType>", "", "");
        writeEpisode("quest", R"(<GameType>quest</GameType><Properties><Property key="unlock_params">
            {"game": "quest", "sellMode": ["free", "paid"], "unlockMsg": "OFFER", "bankMsg": "%d short"}
            </Property></Properties>)",
                     "", "");
        start().setCurrentGame("main");
        currentLayout = "Groups";
        openBank();
        // Differs from the built-in 50, so a price of 60 proves that the config was read.
        config.setInt("price_unlock_def", 60);
        setMana(100);
    }

    void setMana(uint32_t amount)
    {
        // Everything is spent first, so the amount is exact whatever was there before.
        good("mana").spend(good("mana").getAmount());
        good("mana").add(amount, false);
    }
    bool isUnlocked() const { return flow->getGame("quest")->unlocked; }
    void ask() { sendJsonEvent("quest_unlock", nullptr, R"({"game": "quest"})"); }

    // Optional, so that emplace can destroy it and build another. It is built before the
    // constructor's body runs, thus before the episodes are written; the widget looks games up
    // only when asked.
    std::optional<UnlockGameWidget> seller{std::in_place};
};

TEST_F(UnlockGame, isPaidOnce)
{
    ask();
    EXPECT_EQ(box.getPrice(), "60");
    // The right button declines; the left one accepts and takes 60 of the 100 mana.
    box.answer(JMessageBox::RightButton);
    EXPECT_FALSE(isUnlocked());

    ask();
    box.answer(JMessageBox::LeftButton);
    EXPECT_TRUE(isUnlocked());
    EXPECT_EQ(good("mana").getAmount(), 40u);

    messages.clear();
    ask();
    EXPECT_TRUE(messages.empty()) << "it is open already";
}

TEST_F(UnlockGame, costsNothingWhenItWasOpenedWhileTheBoxWasThere)
{
    ask();
    // Unlocked behind the open box: the answer that follows must not be charged.
    flow->unlockGame("quest");
    box.answer(JMessageBox::LeftButton);
    EXPECT_EQ(good("mana").getAmount(), 100u);
}

TEST_F(UnlockGame, goesOnWhenThePlayerReturnsFromTheBankWithEnoughMana)
{
    setMana(20);
    // With 20 mana the first round is 40 short, and 10 more don't suffice. The second starts at
    // 30, is 30 short, and 500 more make 530, of which 470 remain after paying.
    for (const uint32_t bought : {10, 500})
    {
        ask();
        box.answer(JMessageBox::LeftButton);
        EXPECT_EQ(messages.back(), std::to_string(60 - good("mana").getAmount()) + " short");
        box.answer(JMessageBox::LeftButton);
        good("mana").add(bought, true);
        sendEvent("event_bank_finished");
        EXPECT_EQ(isUnlocked(), bought == 500);
    }
    EXPECT_EQ(good("mana").getAmount(), 470u);
    // The sale is finished, so another return from the bank must not charge again.
    sendEvent("event_bank_finished");
    EXPECT_EQ(good("mana").getAmount(), 470u);
}

TEST_F(UnlockGame, theMostSpecialPriceCounts)
{
    // Keys are added from general to special and stay in the config, so each new one has to win
    // over all before it.
    for (const auto& [key, price] : {std::pair{"price_unlock_def_PAID", 1},
                                     {"price_unlock_quest", 2},
                                     {"price_unlock_quest_PAID", 3},
                                     {"price_unlock_game_quest", 4},
                                     {"price_unlock_game_quest_PAID", 5}})
    {
        config.setInt(key, price);
        EXPECT_EQ(seller->getUnlockPrice("quest"), price) << key;
    }
    // The key still exists, so its 0 leads to the usual 50 and not to the 4 of the next key.
    config.setInt("price_unlock_game_quest_PAID", 0);
    EXPECT_EQ(seller->getUnlockPrice("quest"), 50);
}

TEST_F(UnlockGame, isAdvertisedOncePerStart)
{
    device.files[getAspectPath("message_box/message_box_quests_advert.xml")] = "<Layout/>";
    // Moves the clock past the seller's start, so that the time of the advertisement is later than
    // it.
    now += 10;

    struct Product : IQuorvGame
    {
        void start() override {}
        void stop() override {}
        void scheduleNotifications() override {}
        bool isOtherNewsWaiting() const override { return true; }
    };
    std::optional<Product> product(std::in_place);
    // Other news makes promote give up, and the request is used up with it; that is why it is sent
    // again below.
    sendTextEvent("promote_game", nullptr, "quest");
    EXPECT_EQ(messages.size(), 0u);
    product.reset();

    messageQueue.addMessage("REACTION_ELEMENTS", "{}");
    sendTextEvent("promote_game", nullptr, "quest");
    EXPECT_EQ(messages.size(), 0u) << "while elements react";
    messageQueue.getMessage("REACTION_ELEMENTS");
    currentLayout = "ReactionResult";
    // Here the request is kept instead, and the return event alone brings up the box.
    sendTextEvent("promote_game", nullptr, "quest");
    EXPECT_EQ(messages.size(), 0u) << "while the player looks at the find";
    currentLayout = "Groups";
    sendEvent("event_return_to_game_from_reaction");
    ASSERT_EQ(messages.size(), 1u);
    // The first answer accepts the advertisement and opens the offer, the second pays for it.
    box.answer(JMessageBox::LeftButton);
    EXPECT_EQ(messages.size(), 2u);
    box.answer(JMessageBox::LeftButton);
    EXPECT_TRUE(isUnlocked());

    // Locked again, so only the time of the last advertisement can hold the next one back, until a
    // new seller notes a later start.
    flow->getGame("quest")->unlocked = false;
    sendTextEvent("promote_game", nullptr, "quest");
    EXPECT_EQ(messages.size(), 2u);
    now += 10;
    seller.emplace();
    sendTextEvent("promote_game", nullptr, "quest");
    EXPECT_EQ(messages.size(), 3u);

    now += 10;
    seller.emplace();
    currentLayout = "ReactionResult";
    sendTextEvent("promote_game", nullptr, "quest");
    // The request was saved when it arrived, so it outlasts the reload. QuestsMenu doesn't release
    // it, the first Groups does, and the second finds nothing waiting.
    config.reload();    // the game is closed there, and started again
    seller.emplace();
    for (const char* screen : {"QuestsMenu", "Groups", "Groups"})
    {
        currentLayout = screen;
        sendEvent("event_layout_did_change");
        EXPECT_EQ(messages.size(), currentLayout == "Groups" ? 4u : 3u) << screen;
    }
}

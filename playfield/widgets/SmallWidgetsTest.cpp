/*
 * Loads small layouts into the playfield fixture, sends events or moves the time on, and looks at
 * what the widgets show. The time has two sides here: `now` is the clock that end times are
 * compared with, while update() passes milliseconds to the widgets. The promotion tests have a
 * fixture of their own which takes the chance out of the waiting times.
 */
#include "core/FormatTime.h"
#include "core/JEvent.h"
#include "goods/CommodityFrame.h"
#include "playfield/PlayfieldFixture.h"
#include "playfield/widgets/Badge.h"
#include "playfield/widgets/PageController.h"
#include "ui/widgets/Label.h"

using SmallWidgets = PlayfieldFixture;

TEST_F(SmallWidgets, aBadgeShowsThePictureOfItsNumber)
{
    load(R"(<Widget><Badge name="badge" events="e_news"><File>interface/new1.png</File><File>interface/new2.png</File>
            <File>interface/new3.png</File></Badge></Widget>)");
    const auto* badge = find<Badge>("badge");
    // A number beyond the pictures takes the last one, so 7 shows the third; 0 and -1 show none.
    // Going from 7 to 2 checks that the picture can also go back.
    for (const auto& [count, picture] :
         {std::pair{0, ""}, {1, "interface/new1.png"}, {7, "interface/new3.png"}, {2, "interface/new2.png"}, {-1, ""}})
    {
        // The loop's `count` is const, so the event gets a copy that it can point to.
        int news = count;
        sendEvent("e_news", nullptr, &news);
        EXPECT_EQ(badge->imagePath, picture) << count;
        EXPECT_EQ(badge->getImage() != nullptr, count > 0) << count;
    }
    // The last case has left the badge without a picture, yet its width is still 36.
    EXPECT_EQ(badge->getBounds().width, 36);
}

TEST_F(SmallWidgets, aScoreShowsOneOrTwoNumbers)
{
    load(R"(<Widget><ScoreWidget two="1" catch="e_score" send="e_play"><Text name="value"/></ScoreWidget></Widget>)");
    const auto* value = find<Label>("value");
    EXPECT_EQ(value->getText(), "0/0");
    sendJsonEvent("e_score", nullptr, R"({"value": [7, 10]})");
    EXPECT_EQ(value->getText(), "7/10");
    // A single number is no array, so the label keeps what it had.
    sendJsonEvent("e_score", nullptr, R"({"value": 3})");
    EXPECT_EQ(value->getText(), "7/10");
}

TEST_F(SmallWidgets, aRewardComesEachTimeThatItIsDue)
{
    const auto getHints = [this] { return commodities.getCommodity("hint1")->getAmount(); };
    const uint32_t before = getHints();
    const auto happen = [] { sendEvent("e_done"); };
    const std::string layout =
        R"(<Widget><RewardCommodity event="e_done" num="3" commodity="hint1" qty="2"/></Widget>)";
    load(layout);
    happen();
    happen();
    EXPECT_EQ(getHints(), before);
    // This ends the subscription. Otherwise the event below would be the third one and bring the
    // reward too early.
    root->willDisappear();
    happen();    // nobody looks
    // The new widget reads the stored count of 2, which is not enough for a reward on appearing.
    load(layout);
    EXPECT_EQ(getHints(), before);
    // The third counted event completes the period of 3 and gives 2 hints.
    happen();
    EXPECT_EQ(getHints(), before + 2);
}

TEST_F(SmallWidgets, theTimeOfAGoodRunsOut)
{
    load(
        R"(<Widget><FrameItemTimer commodity="dotted" event="commodity_cgf_changed"><Text name="time"/></FrameItemTimer>
        </Widget>)");
    const auto* time = find<Label>("time");
    EXPECT_FALSE(time->isVisible());
    // A change of another good must not start this timer.
    commodities.getCommodity("mana")->add(1, false);
    EXPECT_FALSE(time->isVisible());

    auto* marks = dynamic_cast<CommodityFrame*>(commodities.getCommodity("dotted"));
    marks->add(1, false);
    // Setting the clock back from the end time makes the expected text independent of how long the
    // good lasts.
    now = marks->getEndTime() - 75;
    update(16);
    EXPECT_TRUE(time->isVisible());
    EXPECT_EQ(time->getText(), formatTime(75));
    // Exactly nothing is left now, and that already counts as run out.
    now += 75;
    update(16);
    EXPECT_FALSE(time->isVisible());
}

TEST_F(SmallWidgets, theProgressOfAGameHidesWhenThereIsNothingMoreToTell)
{
    const auto isShown = [this](const std::string& attributes)
    {
        load("<Widget><GameProgressWidget name=\"progress\" " + attributes +
             "><Text name=\"value\"/></GameProgressWidget></Widget>");
        return find<Widget>("progress")->isVisible();
    };
    Game& game = *flow->getGame("main_game_1");
    const Game::Progress progress = game.getProgressCounts();
    EXPECT_TRUE(isShown(R"(game="main_game_1")"));
    // Integer division rounds down, so 1 of 3 would read 33%.
    EXPECT_EQ(find<Label>("value")->getText(), std::to_string(progress.done * 100 / progress.total) + "%");
    // This game is not playable yet, so its widget hides although it is not completed.
    EXPECT_FALSE(isShown(R"(game="main_game_3")"));

    game.completed = true;
    EXPECT_FALSE(isShown(R"(game="main_game_1")"));
    EXPECT_TRUE(isShown(R"(game="main_game_1" hide="0")"));
}

TEST_F(SmallWidgets, pagesTurnAndStartAnewOnlyWhenTheyAreToldTo)
{
    for (const bool reset : {false, true})
    {
        // std::to_string turns the bool into "0" or "1", as the attribute expects.
        load(R"(<Widget><PageController name="pages" start="b" event="e_page" reset=")" + std::to_string(reset) +
             R"("><Widget name="a"/><Widget name="b"/></PageController></Widget>)");
        const auto isShown = [this](const char* page) { return find<Widget>(page)->isVisible(); };
        EXPECT_TRUE(isShown("b"));
        // A name that no child has must leave the page as it is.
        std::vector<std::string> words = {"nowhere"};
        sendEvent("e_page", nullptr, &words);
        EXPECT_TRUE(isShown("b"));
        words = {"a"};
        sendEvent("e_page", nullptr, &words);
        EXPECT_TRUE(isShown("a") && !isShown("b"));

        // The same widgets disappear and appear again, because the current page is kept in the
        // object and a fresh load would lose it.
        root->willDisappear();
        root->didDisappear();
        root->willAppear();
        // With reset the start page "b" is back; without it "a" is still open.
        EXPECT_EQ(isShown("b"), reset);
    }
}

TEST_F(SmallWidgets, conditionsOfTheScriptDecideWhatAScreenShows)
{
    const auto isShown = [this](const char* name) { return find<Widget>(name)->isVisible(); };
    // "five" gets 1 when its condition holds and 0 when it does not, "many" has no values and gets
    // the count itself, and the unknown class sets no property at all.
    load(R"(<Widget><ConditionCheckerWidget name="checker">
            <Condition class="count_elements" count="5" name="five" value="1" value_false="0"/>
            <Condition class="count_elements" count="5" name="many"/><Condition class="nonsense" name="x" value="1"/>
            <Widget name="gate" show_if="$property.five = 1"/></ConditionCheckerWidget></Widget>)");
    EXPECT_FALSE(isShown("gate"));
    // This is the fifth element, as "many" confirms below; before it the gate was shut.
    flow->getCurrentGame()->openElement("Lava");
    root->willAppear();
    EXPECT_TRUE(isShown("gate"));
    EXPECT_EQ(find<Widget>("checker")->get("many"), "5");
    EXPECT_FALSE(find<Widget>("checker")->has("x"));
}

// Equal bounds make each pause 60 seconds and each showing 30, so only the draw of the button is
// left to chance.
class Promotions : public PlayfieldFixture
{
protected:
    Promotions()
    {
        // The settings come before the layout, since the widget draws its first pause as it
        // appears.
        config.setBool("social_net_show_self_promo", true);
        config.setInt("social_net_universe_show_with", 0);
        config.setString("promo_universe_timeout", "60 60");
        config.setString("promo_universe_showtime", "30 30");
        // The condition of "never" is false, so its chance is 0 and the draw is between "a" and
        // "b".
        load(R"(<Widget><QuorvUniverseWidget><PromoButtonSelector name="universe">
                <Button name="a" width="9" height="9"/><Button name="b" width="9" height="9"/>
                <Button name="never" width="9" height="9" show_if="1 = 2"/>
                </PromoButtonSelector></QuorvUniverseWidget></Widget>)");
    }
    std::string getShown()
    {
        // Visible names are joined, so two buttons at once would give "ab" and fail the
        // comparisons.
        std::string shown;
        for (const char* name : {"a", "b", "never"})
            shown += find<Widget>(name)->isVisible() ? name : "";
        return shown;
    }
};

TEST_F(Promotions, takeTurnsAndRestAfterAClick)
{
    EXPECT_EQ(getShown(), "");
    update(59'000);
    EXPECT_EQ(getShown(), "");
    update(1'000);
    // Either button may come first, so the rest of the test is written in terms of `first` and
    // `second`.
    const std::string first = getShown(), second = first == "a" ? "b" : "a";
    EXPECT_TRUE(first == "a" || first == "b");
    update(30'000);
    // The 30 seconds before ended the showing and these end the pause; the button shown last sits
    // out, which leaves only the other.
    update(60'000);
    EXPECT_EQ(getShown(), second);

    // The wait has to be set before the click, which works out the end time from it.
    config.setInt("promo_universe_button_timeout_" + second, 3600);
    find<JButton>(second)->click();
    // The clicked button is away and `now` stands still, so the other one is the only choice and
    // returns each time.
    for (int time = 0; time < 3; ++time)
    {
        update(60'000);
        EXPECT_EQ(getShown(), first) << "the other one is away";
        update(30'000);
    }
    // The wait is over to the second, and since `first` was shown last, the draw can only give
    // `second`.
    now += 3600;
    update(60'000);
    EXPECT_EQ(getShown(), second);

    find<JButton>(second)->click();
    // The stored end is now 400 days and 3600 seconds ahead, far more than the wait of 3600, so
    // the button does not count as away.
    now -= 400 * 86400;    // the clock was wrong before
    // The first button takes this turn, as the second was shown last; the second is expected one
    // showing and one pause later.
    update(60'000);
    update(30'000);
    update(60'000);
    EXPECT_EQ(getShown(), second);
}

TEST_F(Promotions, waitForPlayersWhoAreWellUnderWay)
{
    // The fixture asks for no elements; a thousand is more than this player has discovered, so
    // even three full pauses bring nothing.
    config.setInt("social_net_universe_show_with", 1000);
    update(60'000, 3);
    EXPECT_EQ(getShown(), "");
}

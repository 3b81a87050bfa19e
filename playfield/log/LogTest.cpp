/*
 * Checks the log and what feeds it: the rows of the log widget, the quote beside a reaction, the
 * presents for play and the hints after failed tries. The tests drive a real game flow through the
 * fixture, by reactions or by sent events, and then read the widgets, the amount of mana or the
 * number of unread news. Rows are built when the log appears, so a test loads the panel anew after
 * it has changed the game.
 */
#include "game/widgets/ElementImage.h"
#include "playfield/PlayfieldFixture.h"
#include "playfield/Whisper.h"
#include "playfield/log/CommodityPresenter.h"
#include "playfield/log/ReactionLogItem.h"
#include "playfield/log/ReactionLogWidget.h"
#include "ui/widgets/Label.h"

#include <gmock/gmock.h>

class Log : public PlayfieldFixture
{
protected:
    uint32_t getMana() const { return commodities.getCommodity("mana")->getAmount(); }
    void findElements(int count)
    {
        for (int i = 0; i < count; ++i)
            sendEvent("event_element_opened");
    }

    NotificationMng notifications;
};

TEST_F(Log, reactionsAndNewsStandInOneTimeLineThatOpensAtItsEnd)
{
    const char* const panel = R"(<Widget><Text name="log_empty"/><ReactionLogWidget name="log" width="655" height="584"
        reaction_item_xml="/log/reaction_row.xml" notification_item_xml="/log/notification_row.xml"/></Widget>)";
    load(panel);
    EXPECT_TRUE(find<Label>("log_empty")->isVisible());

    Game& game = *flow->getCurrentGame();
    const auto react = [&](const std::string& first, const std::string& second)
    {
        const ReactionSource source(first, second);
        flow->makeReaction(source, game.findReactionResult(source));
        // Moving the clock gives each entry a time of its own, so the order of the rows follows
        // from time alone.
        now += 10;
    };
    react("Fire", "Earth");
    notifications.addNotification(std::make_unique<NotificationInfo>("HINT_RECHARGED", "icons/hint.png"));
    now += 10;
    // One reaction, one piece of news and these four reactions make the six rows expected below.
    for (const char* partner : {"Fire", "Earth", "Air", "Water"})
        react("Water", partner);

    load(panel);
    EXPECT_FALSE(find<Label>("log_empty")->isVisible());
    std::vector<std::string> rows;
    const WidgetList& items = find<ReactionLogWidget>("log")->getChildren();
    for (Widget* item : items)
    {
        // Only a row of news has a label called "2". In a row for a reaction the places "1" to "3"
        // hold images, whose names are gathered into one string.
        if (auto* text = item->findChildOf<Label>("2"))
        {
            rows.push_back(text->getText());
            continue;
        }
        rows.emplace_back();
        for (const char* place : {"1", "2", "3"})
            for (const Widget* image : item->findChild(place)->getChildren())
                rows.back() += image->getName() + " ";
    }
    ASSERT_EQ(rows.size(), 6u);
    // Fire was named first, yet Earth leads: the names of a source are kept sorted.
    EXPECT_EQ(rows[0], "Earth Fire Lava ");
    EXPECT_EQ(rows[1], "A new hint is ready for you.");
    EXPECT_EQ(rows[5], "Water Water Sea ");

    // The lower edge of the last row must meet the lower edge of the log, which is 584 high.
    const ofRectangle& last = items.back()->getRect();
    EXPECT_EQ(items.back()->getGlobalTransform().transformPoint({0, last.height}).y, 584);
    EXPECT_EQ(notifications.newInLogCount, 0);
}

TEST_F(Log, childrenReadNothingOfCider)
{
    // Fire with Apple, Apple with Apple and, below, Fire with Earth make three rows. The filter,
    // switched on after the first round, leaves only the last of them.
    for (const char* partner : {"Fire", "Apple"})
        flow->getCurrentGame()->makeReaction(ReactionSource("Apple", partner));
    flow->getCurrentGame()->makeReaction(ReactionSource("Fire", "Earth"));
    for (const size_t rows : {3, 1})
    {
        load(R"(<Widget><ReactionLogWidget name="log" reaction_item_xml="/log/reaction_row.xml"/></Widget>)");
        EXPECT_EQ(find<ReactionLogWidget>("log")->getChildren().size(), rows);
        flow->getCurrentGame()->setAdultFilter(true);
    }
}

TEST_F(Log, aReactionWithThreeResultsFitsIntoThePanel)
{
    // Two elements and three results fill all five places, the widest a row can get. Its right
    // edge may reach 640 at most.
    ReactionResult result;
    result.names = {"Lava", "Fire", "Earth"};
    flow->getCurrentGame()->reactionLog.emplace_back(LogicReactionInfo({"Fire", "Earth"}, result));
    load(R"(<Widget><ReactionLogWidget name="log" width="655" height="584" reaction_item_xml="/log/reaction_row.xml"/>
        </Widget>)");
    const ofRectangle row = find<ReactionLogWidget>("log")->getChildren().front()->getRect();
    EXPECT_LE(row.x + row.width, 655 - 15) << "the knot between the panels covers it";
}

TEST_F(Log, whatIsSaidAboutTheLastResultFillsTheRoomBesideIt)
{
    quotes["Steam"] = {{"Steam", "Water with somewhere to be.", "Notes"}};
    write("row.xml", R"(<Widget><Widget name="3" x="200" width="100"/><Widget name="4" x="300" width="100"/>
        <Widget name="5" x="400" width="100"/><Text name="quote" x="10" width="600"/></Widget>)");
    // The label ends at 610. One result ends at 300, so the text starts at 320 and has 290 left;
    // two leave 190. Three leave 90, which is under the minimum of 120, so the text stays empty.
    // The quote belongs to the last name in sorted order, hence Stone and not Steam in the last
    // case.
    const std::pair<SortedNames, std::string> cases[] = {
        {{"Steam"}, "Water with somewhere to be."},
        {{"Sea", "Steam"}, "Water with somewhere to be."},
        {{"Ice", "Sea", "Steam"}, ""},    // there is none left
        {{"Steam", "Stone"}, ""},         // nobody has said anything about a stone
    };
    for (const auto& [names, quote] : cases)
    {
        ReactionResult result;
        result.names = names;
        ReactionLogItem row("row.xml", LogicReactionInfo({"Fire", "Water"}, result));
        const auto* label = row.findChildOf<Label>("quote");
        EXPECT_EQ(label->getText(), quote);
        EXPECT_GE(label->getRect().x, 200 + 100 * names.size());
    }
}

TEST_F(Log, everyTenthDiscoveryBringsMana)
{
    CommodityPresenter presenter;
    presenter.willAppear();
    const uint32_t before = getMana();
    findElements(9);
    EXPECT_EQ(getMana(), before);
    findElements(1);
    EXPECT_EQ(getMana(), before + 5);
    EXPECT_EQ(notifications.newInLogCount, 1);

    // The presenter does not appear again here, so the present for the first visit to this quest
    // cannot blur the count.
    flow->setCurrentGame("quest_1");    // where other things count
    findElements(10);
    EXPECT_EQ(getMana(), before + 5);
}

TEST_F(Log, whatWasFoundBeforeIsNoDiscoveryWhenItsPartOfTheJourneyOpensAgain)
{
    flow->setCurrentGame("main_game_2");
    Game& village = *flow->getCurrentGame();
    // Opened and saved beforehand, these elements are opened again when the game is loaded below,
    // this time while the presenter listens.
    for (const auto& [name, element] : village.getAvailableElements())
        village.openElement(name);
    village.save();
    flow->setCurrentGame("main_game_1");

    CommodityPresenter presenter;
    presenter.willAppear();
    const uint32_t before = getMana();
    flow->setCurrentGame("main_game_2");    // the playfield still shows the part before
    EXPECT_GT(village.getOpenedElements().size(), 20u);
    EXPECT_EQ(getMana(), before);
}

TEST_F(Log, theFirstVisitToAGameIsRewardedOnce)
{
    CommodityPresenter presenter;
    const uint32_t before = getMana();
    // The numbers are totals since the start, not single gifts: quest_1 adds 20, quest_2 adds
    // nothing, and the second visit to quest_1 adds nothing either.
    for (const auto& [package, mana] : {std::pair{"main_game_1", 0}, {"quest_1", 20}, {"quest_2", 20}, {"quest_1", 20}})
    {
        flow->setCurrentGame(package);
        presenter.willAppear();
        presenter.didDisappear();
        EXPECT_EQ(getMana(), before + mana) << package;
    }
}

TEST_F(Log, theLastFindsOfTheJourneyHintAtThemselves)
{
    Whisper whisper;
    Game& game = *flow->getCurrentGame();
    const auto tryInVain = [](int times)
    {
        for (int i = 0; i < times; ++i)
            sendEvent("event_element_reaction_failed");
    };
    tryInVain(20);
    EXPECT_EQ(notifications.newInLogCount, 0) << "at the beginning there is enough to find";

    // With everything but Chestnut open, there is a single find left for the hint to point at.
    for (const auto& [name, element] : game.getAvailableElements())
        if (name != "Chestnut")
            game.openElement(name);
    tryInVain(9);
    EXPECT_EQ(notifications.newInLogCount, 0);
    tryInVain(10);
    // An assertion that ends the test, because the code below reads the last piece of news and
    // needs one to be there.
    ASSERT_EQ(notifications.newInLogCount, 2);

    std::set<std::string> pair;
    for (const char* name : {"Chestnut", "Hedgehog", "Human", "Squirrel"})
        if (notifications.getNotifications().back()->getText().find(name) != std::string::npos)
            pair.insert(name);
    // The hint has to name at least one of the other three, but must not give away the Chestnut
    // itself.
    EXPECT_FALSE(pair.empty() || pair.contains("Chestnut")) << notifications.getNotifications().back()->getText();
}

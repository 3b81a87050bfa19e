/*
 * Plays small games written by the fixture and checks what the record keeps and what it calls new.
 * Each reaction makes the game send its events, the record answers with a count, and the ear
 * appends that to newCounts, which thus reads as a history. A reaction without news adds no entry.
 */
#include "core/TestEar.h"
#include "game/GameFixture.h"

#include <gmock/gmock.h>

using testing::ElementsAre;
using testing::Key;

// Two main games, a quest and a puzzle with the same elements.
struct OpenedElementsTest : testing::Test, GameFixture
{
    OpenedElementsTest()
    {
        write("quorvane.xml", R"(<Game><Package name="main" file="main.xml" unlocked="1"/>
            <Package name="later" file="later.xml"/><Package name="quest" file="quest.xml" unlocked="1"/>
            <Package name="puzzle" file="puzzle.xml" unlocked="1"/></Game>)");
        // Fire and Grape give two results, Juice and Wine; two Fires give Juice alone. Both main
        // and later are main games, but later starts locked.
        for (const std::string package : {"main", "later", "quest", "puzzle"})
            writeEpisode(package,
                         "<GameType>" + (package == "later" ? "main" : package) +
                             "</GameType><Start><Element>Fire</Element><Element>Grape</Element></Start>",
                         R"(<Element group="A">Fire</Element><Element group="A">Grape</Element>
                            <Element group="A" adult="1">Wine</Element><Element group="A">Juice</Element>)",
                         "Fire, Grape, Juice, Wine\nFire, Fire, Juice");
    }

    OpenedElementsManager& record() { return flow->openedElements; }
    std::vector<int> newCounts;
    // The number is copied, since the event merely points to it.
    Ear ear{{"event_element_absolutely_new_discovered"},
            [this](const Event& event) { newCounts.push_back(*event.data.as<int>()); }};
};

TEST_F(OpenedElementsTest, whatWasFoundOnceIsNeverNewAgain)
{
    Game& game = *start().getGame("main");
    game.makeReaction({"Fire", "Fire"});
    game.makeReaction({"Fire", "Grape"});
    // Juice is new in the first reaction; the second gives Juice and Wine, of which just Wine is
    // new.
    EXPECT_THAT(newCounts, ElementsAre(1, 1));

    game.reset(Game::StartOver);
    game.makeReaction({"Fire", "Grape"});
    EXPECT_THAT(newCounts, ElementsAre(1, 1));
    EXPECT_THAT(record().getElements(), ElementsAre(Key("Fire"), Key("Grape"), Key("Juice"), Key("Wine")));
}

TEST_F(OpenedElementsTest, onlyMainGamesAndQuestsThatCanBePlayedCount)
{
    start();
    flow->getGame("puzzle")->makeReaction({"Fire", "Grape"});
    flow->getGame("later")->makeReaction({"Fire", "Grape"});
    // These two are Fire and Grape, which the main game starts with. The puzzle is of the wrong
    // type and the later game is still locked.
    EXPECT_EQ(record().getDiscoveredCount(), 2);
    flow->getGame("quest")->makeReaction({"Fire", "Grape"});
    EXPECT_EQ(record().getDiscoveredCount(), 2);
    // The quest's two results are announced although the visible count leaves them out.
    EXPECT_THAT(newCounts, ElementsAre(2));

    flow->getGame("later")->unlock();
    // Juice and Wine, opened while the game was locked, are recorded once it can be played.
    EXPECT_EQ(record().getDiscoveredCount(), 4);
}

TEST_F(OpenedElementsTest, theKidsSafeOptionHidesButForgetsNothing)
{
    start().getGame("main")->makeReaction({"Fire", "Grape"});
    config.setBool("options_kids_safe", true);
    record().refreshVisible();
    EXPECT_THAT(record().getVisible(), ElementsAre(Key("Fire"), Key("Grape"), Key("Juice")));
    // Saving while Wine is hidden shows that the file holds the whole record, not the visible
    // part.
    record().save();
    record().load();
    config.setBool("options_kids_safe", false);
    record().refreshVisible();
    EXPECT_EQ(record().getDiscoveredCount(), 4);
}

TEST_F(OpenedElementsTest, eachPlayerHasARecordAndADamagedFileSparesTheOther)
{
    start().getGame("quest")->makeReaction({"Fire", "Grape"});
    flow->getGame("main")->makeReaction({"Fire", "Grape"});
    record().save();
    // The queued files must be written before one of them is cut short below.
    SaveQueue::instance().finish();

    saveFolder = "save/bob";
    flow->reload();
    flow->getGame("quest")->makeReaction({"Fire", "Fire"});
    // The other player's folder has no record yet, so Juice is new again and adds the 1.
    EXPECT_THAT(newCounts, ElementsAre(2, 2, 1));
    record().save();
    SaveQueue::instance().finish();

    saveFolder = "save";
    std::string& mainFile = device.files["save/opened_elements_save.xml"];
    // Half an XML file can't be read, so the main record is lost while the quest file stays whole.
    mainFile.resize(mainFile.size() / 2);
    flow->reload();
    // Starting over lets the quest open Juice and Wine afresh; that no count follows proves its
    // record survived.
    flow->getGame("quest")->reset(Game::StartOver);
    flow->getGame("quest")->makeReaction({"Fire", "Grape"});
    EXPECT_THAT(newCounts, ElementsAre(2, 2, 1));
}

/*
 * Tests the menu of the hidden games along with its badge, the dialog for a locked game and the
 * two tutorials. The constructor prepares an open game and a locked one that still lacks an
 * element, then shows PlayMenu; the tests enter HOGMenu by themselves. What they check is mostly
 * the effect of events: unlocking updates the badge, asking for the game ends the first tutorial,
 * and closing a dialog sets off the second.
 */
#include "game/widgets/ElementImage.h"
#include "hog/HOGFixture.h"
#include "hog/menu/HOGTutorial.h"
#include "hog/menu/HOGUnlockGameWidget.h"
#include "progression/RegisterProgression.h"
#include "progression/tutorials/TurorialMng.h"
#include "progression/tutorials/TutorialArrow.h"
#include "ui/JMessageBox.h"

#include <gmock/gmock.h>

using testing::ElementsAre;
using testing::IsEmpty;

// The menu of an open and a locked game, and a badge on the way to it.
struct HOGMenu : testing::Test, HOGFixture
{
    HOGMenu()
    {
        registerProgressionTypes();
        addGame("hog_game_0", "");
        // The game needs House and Rainbow, and just House is found below, so it stays locked
        // until a test adds Rainbow.
        addGame("hog_game_1", R"(<Unlocked>0</Unlocked><UnlockedElements>House,Rainbow</UnlockedElements><Properties>
            <Property key="unlock_params">{"game": "hog_game_1", "unlockMsg": "LOCKED", "sellMode": ["paid"]}</Property>
            <Property key="info_bkg">view.png</Property></Properties>)");
        addPicture("one.png", 10, 10);
        addPicture("view.png", 70, 30);
        write("tutorial/tutorial_arrow_left.xml", "<TutorialArrow/>");
        find({"House"});
        games().reload();

        way = show("PlayMenu", "<Layout><HOGGameBadge name='badge'><File>one.png</File></HOGGameBadge></Layout>");
        // The names and their nesting matter, as the tutorials look up the card below "scrollview"
        // and the two buttons below "toolbar". Both buttons lie in the same place.
        define("HOGMenu", R"(<Layout>
            <Widget name="scrollview" width="1366" height="600">
                <HOGEpisodeControl name="hog_game_1" width="400" height="300">
                    <Button name="game" width="400" height="300"/><Widget name="icon_buy"/>
                </HOGEpisodeControl>
            </Widget>
            <Widget name="toolbar" y="650" width="1366" height="100">
                <Button name="back_main" width="100" height="50"/>
                <Button name="tut_hog_back_to_game" width="100" height="50" visible="0"/>
            </Widget></Layout>)");
    }
    void openMenu() { navigation.setLayout("HOGMenu"); }
    // This searches the menu whether or not it is on screen, so tests can look at it after
    // leaving.
    Widget* inMenu(const std::string& name) { return layouts.findLayout("HOGMenu")->findChild(name, true); }
    // With nothing to count, the badge has no picture.
    bool isBadgeShown() { return way->findChildOf<JImage>("badge")->getImage() != nullptr; }
    // A removed arrow may still be in the tree, marked for removal, and counts as gone.
    bool isArrowShown(const std::string& name) { return inMenu(name) && !inMenu(name)->markedForRemoval; }

    Layout* way;
    TurorialMng tutorials;
};

TEST_F(HOGMenu, aGameIsNewUntilThePlayerHasSeenItThere)
{
    openMenu();
    EXPECT_TRUE(inMenu("icon_buy")->isVisible());
    EXPECT_EQ(dynamic_cast<JButton*>(inMenu("game"))->getState(), "disabled");

    // Having looked at the locked game is enough to clear its flag.
    navigation.setLayout("PlayMenu");
    EXPECT_FALSE(isBadgeShown());
    find({"House", "Rainbow"});
    // The badge changes while PlayMenu stays open, through the event for the unlocking.
    games().checkUnlocks();
    EXPECT_TRUE(isBadgeShown());

    openMenu();
    EXPECT_FALSE(inMenu("icon_buy")->isVisible());
    EXPECT_EQ(dynamic_cast<JButton*>(inMenu("game"))->getState(), "");
    navigation.setLayout("PlayMenu");
    EXPECT_FALSE(isBadgeShown());
}

TEST_F(HOGMenu, aLockedGameTellsWhatIsMissing)
{
    HOGUnlockGameWidget unlocking;
    // Without this nobody would answer the click on the locked card.
    unlocking.init();
    openMenu();
    click({200, 100, 0});
    EXPECT_THAT(messages, ElementsAre("LOCKED"));
    EXPECT_TRUE(games().isFirstGameUnseen()) << "no quest is advertised before";

    JMessageBox box;
    auto* row = box.adopt(std::make_unique<Widget>("elements_containter"));
    auto* view = box.adopt(std::make_unique<JImage>("level_picture"));
    row->setRect({0, 0, 500, 100});
    // The box is filled twice, and the second row of icons must replace the first. The 2 is the
    // tag that the widget gives its own dialog; the game is the one remembered from the click.
    for (int time = 0; time < 2; ++time)
    {
        unlocking.dialogShown(&box, 2);
        std::vector<std::string> missing;
        for (const Widget* icon : row->findChild("center")->getChildren())
            missing.push_back(icon->getName());
        EXPECT_THAT(missing, ElementsAre("Rainbow"));
        EXPECT_EQ(row->getChildren().size(), 1);
    }
    EXPECT_NE(view->getImage(), nullptr);

    // With both elements found, the same click opens the game and adds no message.
    find({"House", "Rainbow"});
    games().checkUnlocks();
    frame(1000);
    click({200, 100, 0});
    EXPECT_EQ(messages.size(), 1);
    EXPECT_THAT(commands, ElementsAre(std::pair("layout", std::vector<std::string>{"HOG", "crossfade"})));
    games().getGame("hog_game_1")->visitedCount = 1;
    EXPECT_FALSE(games().isFirstGameUnseen());
}

TEST_F(HOGMenu, tutorialsLeadToTheLockedGameAndFromThereToItsElements)
{
    tutorials.addTutorial(std::make_unique<HOGTutorial01>());
    tutorials.addTutorial(std::make_unique<HOGTutorial02>());
    openMenu();
    tutorials.checkTutorials("HOGMenu");
    // Leaving stops the tutorial before its timer fires. It isn't complete yet, so it can start
    // again on the next visit.
    tutorials.checkTutorials("PlayMenu");    // somebody who leaves at once sees it the next time
    frames(70);
    EXPECT_FALSE(isArrowShown("hog_game_1_popup"));
    tutorials.checkTutorials("HOGMenu");
    frames(70);
    EXPECT_TRUE(isArrowShown("hog_game_1_popup"));
    click({200, 100, 0});
    EXPECT_FALSE(isArrowShown("hog_game_1_popup"));

    // The second tutorial waits for a dialog to close, then swaps the way back for its own button.
    sendEvent("e_dialog_hide");
    EXPECT_FALSE(inMenu("back_main")->isVisible());
    EXPECT_TRUE(isArrowShown("tut_hog_back_to_game_popup"));
    // Going to another screen stops the tutorial and must bring the usual button back.
    tutorials.checkTutorials("HOG");
    EXPECT_TRUE(inMenu("back_main")->isVisible());
    // It counts as complete once its arrow has been shown, so it has to be reset to run again.
    tutorials.findTutorial("tut_hog_2")->reset();
    tutorials.checkTutorials("HOGMenu");
    sendEvent("e_dialog_hide");
    // The click hits the middle of the replacement, which lies at the left end of the toolbar: 650
    // + 50 / 2 = 675.
    click({50, 675, 0});
    EXPECT_TRUE(inMenu("back_main")->isVisible());
    EXPECT_FALSE(inMenu("tut_hog_back_to_game")->isVisible());
    EXPECT_THAT(navigation.history, ElementsAre("MainMenu", "PlayMenu", "MainGameMenu"));
    EXPECT_THAT(commands, ElementsAre(std::pair("play_episode", std::vector<std::string>{"main_game"})));
}

TEST_F(HOGMenu, whoeverAsksByThemselvesIsShownNoArrow)
{
    tutorials.addTutorial(std::make_unique<HOGTutorial01>());
    openMenu();
    tutorials.checkTutorials("HOGMenu");
    // The click comes before the timer, so it cancels the arrow and completes the tutorial.
    click({200, 100, 0});
    frames(70);
    EXPECT_FALSE(isArrowShown("hog_game_1_popup"));
    EXPECT_TRUE(tutorials.findTutorial("tut_hog_1")->complete);
}

TEST_F(HOGMenu, whoeverHasPlayedThereIsShownNoArrow)
{
    tutorials.addTutorial(std::make_unique<HOGTutorial01>());
    games().getGame("hog_game_1")->setUnlocked(true);
    // One visit is enough for the first game to count as seen, which keeps the arrow away.
    games().getGame("hog_game_1")->visitedCount = 1;
    openMenu();
    tutorials.checkTutorials("HOGMenu");
    frames(70);
    EXPECT_FALSE(isArrowShown("hog_game_1_popup"));
}

TEST_F(HOGMenu, theWayBackStaysWhereNothingTakesItsPlace)
{
    HOGTutorial02 tutorial;
    openMenu();
    // Without its replacement the usual button must stay, or there would be no way out of the
    // menu. The tutorial is complete all the same.
    delete inMenu("tut_hog_back_to_game");
    tutorial.start();
    sendEvent("e_dialog_hide");
    EXPECT_TRUE(tutorial.complete);
    EXPECT_TRUE(inMenu("back_main")->isVisible());
}

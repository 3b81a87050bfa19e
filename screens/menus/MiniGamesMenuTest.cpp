/*
 * Opens the mini games menu from its layout and checks locks, scores and starting over. Button
 * clicks go through the layout's own commands to the menu, which is registered as the current
 * layout for that purpose. The fixture records changes of screen and answers the dialogs, so tests
 * can count what a click led to.
 */
#include "screens/menus/MiniGamesMenu.h"
#include "playfield/PlayfieldFixture.h"
#include "screens/RegisterScreens.h"
#include "ui/widgets/Label.h"

#include <gmock/gmock.h>

class MiniGames : public PlayfieldFixture
{
protected:
    MiniGames()
    {
        registerScreenTypes();
        menu = &open<MiniGamesMenu>("match/mini_games.xml");
        getCommandHandlerRegistry()["cur_layout"] = menu;
    }
    ~MiniGames() override { close(); }

    void clickButton(const std::string& name)
    {
        find<JButton>(name)->click();
        // 40 steps of 16 ms, or 640 ms, give the animations started by a click time to end.
        update(16, 40);
    }
    bool isSeen(const std::string& name) { return find<Widget>(name)->isVisible(); }

    MiniGamesMenu* menu = nullptr;
};

TEST_F(MiniGames, aGameOpensOnceItIsUnlocked)
{
    // Writing the field directly tells nobody, so the event is sent by hand to make the menu
    // refresh.
    flow->getGame("dozovove")->getEpisode()->unlocked = false;
    sendEvent("e_game_unlocked");
    EXPECT_TRUE(isSeen("locked_dozovove") && !isSeen("play_dozovove"));
    EXPECT_TRUE(!isSeen("locked_rozevorez") && isSeen("play_rozevorez"));
    EXPECT_FALSE(find<JButton>("cover_dozovove")->enabled);

    flow->unlockGame("dozovove");
    EXPECT_TRUE(!isSeen("locked_dozovove") && isSeen("play_dozovove"));
    for (const char* way : {"play_dozovove", "cover_dozovove"})
    {
        layoutChanges.clear();
        clickButton(way);
        ASSERT_EQ(layoutChanges.size(), 1u) << way;
        EXPECT_EQ(layoutChanges[0].first, "Dozovove");
    }
}

TEST_F(MiniGames, aGameStartsOverWhenThePlayerMeansIt)
{
    Game& game = *flow->getGame("rozevorez");
    game.set("userData", "score = 460;");
    sendEvent("e_game_unlocked");
    EXPECT_EQ(find<Label>("mt_score_value")->getText(), "460");

    // The refusal comes first. The score must survive it, and the button must be hidden again when
    // the second round begins.
    for (const int answer : {JMessageBox::RightButton, JMessageBox::LeftButton})
    {
        EXPECT_FALSE(isSeen("btn_reset_mt"));
        clickButton("start_over");
        EXPECT_TRUE(isSeen("btn_reset_mt"));
        clickButton("btn_reset_mt");
        EXPECT_EQ(game.getUserDataScore(), 460);
        box.answer(answer);
        update(16, 40);
    }
    EXPECT_EQ(game.getUserDataScore(), 0);
    // One change for two rounds shows that the refusal did not start the game.
    ASSERT_EQ(layoutChanges.size(), 1u);
    EXPECT_EQ(layoutChanges[0].first, "RozevOrez");
}

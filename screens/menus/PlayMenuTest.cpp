#include "screens/menus/PlayMenu.h"
#include "playfield/PlayfieldFixture.h"
#include "screens/RegisterScreens.h"
#include "screens/menus/PlayMenuLandscape.h"
#include "ui/JMessageBox.h"

#include <gmock/gmock.h>

// The menu with its pages, as they are in the game.
class PlayMenus : public PlayfieldFixture, public CommandHandler
{
protected:
    PlayMenus()
    {
        registerScreenTypes();
        layouts.loadLayouts("layouts.xml");
        // Registered before the menu appears, so that commands sent from then on are recorded
        // here.
        getCommandHandlerRegistry()[""] = this;
        appear();
    }
    // The root lets go of the menu before unused layouts are purged, and what that releases is
    // deleted last.
    ~PlayMenus() override
    {
        close();
        root.reset();
        layouts.purgeUnusedLayouts();
        layouts.deleteReleased();
    }

    void appear()
    {
        auto& menu = open<PlayMenuLandscape>("play_menu/play_menu.xml");
        getCommandHandlerRegistry()["cur_layout"] = &menu;
        update(16, 20);
    }
    // Several tiles have a button called "play", so a test passes the tile to get the right one.
    // Without a parent the whole menu is searched.
    void clickButton(const std::string& name, Widget* parent = nullptr)
    {
        (parent ? parent : root.get())->findChildOf<JButton>(name)->click();
        update(16, 2);
    }
    Widget* tile(const std::string& package) { return root->findChild(package, true); }
    // Lists the visible parts in a fixed order with spaces between them, such as "play ready" for
    // a completed game that can be played.
    std::string getLook(const std::string& package)
    {
        std::string look;
        for (const char* part : {"play", "locked", "ready"})
            if (tile(package)->findChild(part)->isVisible())
                look += look.empty() ? part : std::string(" ") + part;
        return look;
    }
    // Works only while a page is open, since it takes the first child of "right" without checking
    // that there is one.
    std::string getPage() { return dynamic_cast<Layout*>(find<Widget>("right")->getChildren().front())->layoutId; }

    // The box appears but no dialog opens. Who asked, and with which tag, is kept for the answer
    // that the test gives later.
    JMessageBox* fillMessageBox(JMessageBox* filled, DialogDelegate* delegate, DialogTag tag, const std::string&,
                                const std::string&, const std::string&) override
    {
        filled->willAppear();
        treasures = filled;
        box.ask(delegate, tag);
        return filled;
    }
    bool handleCommand(const std::string& name, const std::vector<std::string>& params) override
    {
        // at() throws if the command comes without a game, which makes the test fail. Other
        // commands are accepted and ignored.
        if (name == "play_episode")
            played.push_back(params.at(0));
        return true;
    }

    std::vector<std::string> played;
    JMessageBox* treasures = nullptr;    // the box that asks for them
};

TEST_F(PlayMenus, opensThePageThatWasOpenOrIsAskedFor)
{
    EXPECT_EQ(getPage(), "MainGameMenu");
    clickButton("item_QuestsMenu");
    EXPECT_EQ(getPage(), "QuestsMenu");
    EXPECT_EQ(find<JButton>("item_QuestsMenu")->getState(), "selected");
    EXPECT_EQ(find<JButton>("item_MainGameMenu")->getState(), "");

    // Closing releases the page, yet its name is remembered, so the second appearance opens the
    // quests and not the first page.
    close();
    EXPECT_TRUE(find<Widget>("right")->getChildren().empty());
    root->willAppear();
    EXPECT_EQ(getPage(), "QuestsMenu");

    close();
    messageQueue.addMessage("PLAY_MENU_RIGHT", "PuzzlesMenu");
    // Loading must leave the message in the queue. If it took it, the appearance below would fall
    // back to the quests.
    LoadQueue prepared;
    root->loadDeferred(prepared);
    EXPECT_EQ(prepared.back()->getName(), "PuzzlesMenu");
    root->willAppear();
    EXPECT_EQ(getPage(), "PuzzlesMenu");
}

TEST_F(PlayMenus, tilesShowWhatIsOpenAndDone)
{
    EXPECT_EQ(getLook("main_game_1"), "play");
    EXPECT_EQ(getLook("main_game_2"), "locked");
    // The tile is already on screen and has to change by itself, without the menu appearing again.
    flow->unlockGame("main_game_2");
    EXPECT_EQ(getLook("main_game_2"), "play");

    flow->getGame("puzzle_1")->setCompleted(true);
    clickButton("item_PuzzlesMenu");
    EXPECT_EQ(getLook("puzzle_1"), "play ready");
}

TEST_F(PlayMenus, completedGamesAreOnlyPlayedAgainWhenThePlayerIsSure)
{
    clickButton("play", tile("main_game_1"));
    EXPECT_THAT(played, testing::ElementsAre("main_game_1"));

    flow->getGame("main_game_1")->setCompleted(true);
    clickButton("play", tile("main_game_1"));
    EXPECT_EQ(messages.back(), "TREE_MAIN_GAME_CLICKED_COMPLETED_EPISODE");
    // After the refusal the list still has one game, and the same question is then answered with
    // yes.
    box.answer(JMessageBox::RightButton);
    EXPECT_EQ(played.size(), 1u);
    box.answer(JMessageBox::LeftButton);
    EXPECT_THAT(played, testing::ElementsAre("main_game_1", "main_game_1"));
    EXPECT_TRUE(flow->getGame("main_game_1")->completed) << "it is only visited";

    Game* const puzzle = flow->getGame("puzzle_1");
    // An element is opened first, so that the test can tell visiting a completed puzzle from
    // starting it over.
    puzzle->openElement("Snowman");
    puzzle->setCompleted(true);
    clickButton("item_PuzzlesMenu");
    clickButton("play", tile("puzzle_1"));
    EXPECT_EQ(messages.back(), "PUZZLE_GAME_CLICKED_COMPLETED_EPISODE");
    box.answer(JMessageBox::LeftButton);
    EXPECT_EQ(played.back(), "puzzle_1");
    EXPECT_TRUE(puzzle->completed);
    EXPECT_TRUE(puzzle->getOpenedElements().contains("Snowman")) << "only \"Start over\" clears the table";
}

TEST_F(PlayMenus, aGameThatStartsOverForgetsItsElements)
{
    Game* game = flow->getGame("main_game_1");
    // A new game may already have elements. They are counted so that starting over can be checked
    // against that number and not against zero.
    const size_t given = game->getOpenedElements().size();
    game->openElement("Steam");
    Widget& button = *root->findChild("reset_main_game_1", true);
    EXPECT_FALSE(button.isVisible());
    clickButton("start_over");
    update(16, 30);
    EXPECT_TRUE(button.isVisible());
    EXPECT_FALSE(root->findChild("reset_main_game_2", true)->isVisible()) << "it is locked";

    clickButton("reset_main_game_1");
    EXPECT_EQ(messages.back(), "MESSAGEBOX_RESET_CONFIRM");
    // The question alone must not clear anything: the added element is still there until the
    // answer comes.
    EXPECT_EQ(game->getOpenedElements().size(), given + 1);
    box.answer(JMessageBox::LeftButton);
    EXPECT_EQ(game->getOpenedElements().size(), given);
    EXPECT_THAT(played, testing::ElementsAre("main_game_1"));
}

TEST_F(PlayMenus, onlyWhatIsOpenCanStartOver)
{
    const Widget& button = *find<Widget>("start_over");
    EXPECT_TRUE(button.isVisible());
    clickButton("item_QuestsMenu");
    // This page has nothing open until quest_1 is unlocked, and then the button must return while
    // the page stays in view.
    EXPECT_FALSE(button.isVisible()) << "a click would do nothing";
    flow->unlockGame("quest_1");
    EXPECT_TRUE(button.isVisible());
    clickButton("item_PuzzlesMenu");
    EXPECT_TRUE(button.isVisible());
}

TEST_F(PlayMenus, theWholeJourneyStartsOverOnceItHasSeveralParts)
{
    const Widget& button = *root->findChild("reset_journey", true);
    clickButton("start_over");
    update(16, 30);
    EXPECT_FALSE(button.isVisible());
    // The second click puts the reset buttons away again, so the third one, after the unlock,
    // brings them out anew.
    clickButton("start_over");
    update(16, 30);

    flow->unlockGame("main_game_2");
    flow->getGame("main_game_1")->openElement("Steam");
    flow->getGame("main_game_2")->openElement("House");
    clickButton("start_over");
    update(16, 30);
    ASSERT_TRUE(button.isVisible());
    clickButton("reset_journey");
    EXPECT_EQ(messages.back(), "MESSAGEBOX_RESET_CONFIRM_JOURNEY");
    box.answer(JMessageBox::LeftButton);
    // Both unlocked parts lose what was added to them, and play then begins with the first. A part
    // that was not unlocked must get no reset count.
    EXPECT_FALSE(flow->getGame("main_game_1")->getOpenedElements().contains("Steam"));
    EXPECT_FALSE(flow->getGame("main_game_2")->getOpenedElements().contains("House"));
    EXPECT_TRUE(config.has("main_game_2_reset_count"));
    EXPECT_FALSE(config.has("main_game_3_reset_count")) << "or its missions would never come";
    EXPECT_THAT(played, testing::ElementsAre("main_game_1"));
}

TEST_F(PlayMenus, aPartOfTheJourneyCanBeOpenedWithoutItsTreasures)
{
    flow->unlockGame("main_game_2");
    clickButton("play", tile("main_game_2"));
    ASSERT_TRUE(treasures);
    // The box has to show a treasure that is missing, and nothing is played while it waits.
    EXPECT_TRUE(treasures->findChild("artifact_4", true)->isVisible());
    EXPECT_TRUE(played.empty());

    treasures->findChildOf<JButton>("right")->click();
    // The box is not run by a dialog manager here, so after the click the test itself tells the
    // asker that it closed.
    box.asker->dialogClosed(treasures, box.tag);
    EXPECT_THAT(played, testing::ElementsAre("main_game_2"));
    // No second question may come: the game is played straight away, which makes two entries in
    // the list.
    clickButton("play", tile("main_game_2"));
    EXPECT_EQ(played.size(), 2u) << "it stays open";
}

TEST_F(PlayMenus, narrowScreensMoveTheChosenEntryToTheTopAndBack)
{
    write("narrow.xml", R"(<PlayMenu><Widget name="content_widget" width="600" height="700">
        <Widget name="widget_quests" x="20" y="100"><Button name="quests" width="90" height="90"/></Widget>
        <Widget name="widget_puzzles" x="20" y="300"><Button name="puzzles" width="90" height="90"/></Widget>
        <Widget name="widget_shop" x="20" y="500"><Button name="shop" width="90" height="90"/></Widget>
    </Widget></PlayMenu>)");
    close();
    open<PlayMenu>("narrow.xml");
    const auto getHeights = [this]
    {
        std::vector<float> heights;
        for (const Widget* entry : find<Widget>("content_widget")->getChildren())
            heights.push_back(entry->getRect().y);
        return heights;
    };
    // No time has passed yet, so these places come from willAppear alone. The longest wait is 0.52
    // and a movement lasts 0.1, well within the 1.6 seconds that follow.
    EXPECT_THAT(getHeights(), testing::ElementsAre(-100, -100, -100));
    update(16, 100);
    EXPECT_THAT(getHeights(), testing::ElementsAre(100, 300, 500));

    find<JButton>("puzzles")->click();
    update(16, 20);
    // The entry above the chosen one leaves upwards, the chosen one goes to 0, and the one below
    // ends 100 beyond the screen height of 768.
    EXPECT_THAT(getHeights(), testing::ElementsAre(-100, 0, 868));
    close();
    messageQueue.addMessage("PLAY_MENU", "puzzles");
    root->willAppear();
    // Before any update the entries must stand exactly where the click had left them, or they
    // would jump when the player comes back.
    EXPECT_THAT(getHeights(), testing::ElementsAre(-100, 0, 868));
}

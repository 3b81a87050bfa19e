// Somebody plays all that there is, from its first press to its last, and is never stuck.
#include "app/TestPlayer.h"
#include "game/state/GameFlow.h"
#include "progression/artifacts/ArtifactMng.h"
#include "ui/widgets/Label.h"

#include <gtest/gtest.h>

namespace
{
struct Journey : testing::Test
{
    Game& getGame() { return *gameFlow()->getCurrentGame(); }

    // News, an offer, a question whether to go elsewhere: not now.
    void closeBoxes()
    {
        player.rest();
        while (player.hasBox())
        {
            player.click(player.sees("root right")   ? "root right"
                         : player.sees("root close") ? "root close"
                                                     : "root middle");
            player.rest();
        }
    }
    static std::string nameItem(std::string name) { return std::ranges::replace(name, ' ', '_'), name; }
    void react(const LogicReactionInfo& reaction)
    {
        const std::string first = *reaction.source.names.begin(), second = *reaction.source.names.rbegin();
        player.click("left " + nameItem(getGame().getElement(first)->group));
        player.click("right " + nameItem(getGame().getElement(second)->group));
        player.drag("left " + nameItem(first), "right " + nameItem(second));
        player.lookForScreen("ReactionResult");
        player.click("back");
    }
    // Ends with the screen or box to which the last find leads.
    void findEverything(const std::string& screen)
    {
        while (!getGame().completed)
        {
            player.lookForScreen(screen);
            closeBoxes();
            react(gameFlow()->findHintReaction());
            player.rest();
        }
    }

    void chooseElement(const std::string& name)
    {
        const auto isLetter = [&](const ScreenItem& item)
        {
            const WidgetList& caption = item.widget->getChildren();
            const auto* letter = caption.empty() ? nullptr : dynamic_cast<const Label*>(*caption.begin());
            return item.path.find("/index/") != std::string::npos && letter && letter->getText() == name.substr(0, 1);
        };
        const std::vector<ScreenItem> items = player.getItems();
        const auto letter = std::ranges::find_if(items, isLetter);
        ASSERT_NE(letter, items.end()) << name;
        player.tap(letter->place);
        player.scrollTo("search " + nameItem(name));
        player.click("search " + nameItem(name));
    }
    void solveRiddle(const std::string& treasure)
    {
        player.click(treasure);
        player.lookForScreen("Artifacts");
        player.rest();
        for (const std::string& element : getArtifacts()->getArtifact(treasure)->elements)
            chooseElement(element);
        player.click("submit normal");
        player.click("root middle");
        player.lookForScreen("ArtifactsMenu");
    }
    void openMenu(const std::string& page = "")
    {
        while (player.getScreen() != "PlayMenu")
        {
            for (player.rest(); player.getScreen() != "MainMenu"; player.rest())
                player->onBackKey();
            player.click("play");
            player.rest();    // the first time it leads into play, as there is nothing to choose from
        }
        if (!page.empty())
            player.click("item_" + page);
    }

    TestPlayer player{GAME_DATA};
};
}

TEST_F(Journey, leadsFromFourElementsToTheClosingPicture)
{
    player.click("play");
    const GamePackageList& packages = gameFlow()->packageList;
    for (const std::string& part : packages.getChain(packages.mainPackage, true))
    {
        player.lookForScreen("Groups");
        EXPECT_EQ(getGame().getPackageName(), part);
        findEverything("Groups");
        player.click("root left");    // "Let's go!"

        const std::string next = packages.getNext(part);
        if (next.empty())
            break;
        player.lookForScreen("Groups");
        openMenu();
        player.click("artifacts");
        player.lookForScreen("ArtifactsMenu");
        closeBoxes();
        for (const std::string& treasure : gameFlow()->getGame(next)->getEpisode()->needArtifacts)
            solveRiddle(treasure);
        openMenu("MainGameMenu");
        player.click(next + " play");
    }
    player.lookForScreen("GameOver");
    player.click("back");
    player.lookForScreen("MainMenu");
}

static std::string findScreen(const std::string& package, const std::string& command)
{
    for (const auto& [id, condition] : gameFlow()->getGame(package)->getEpisode()->conditions)
        for (const Command& action : condition->actions)
            if (action.name == command)
                return action.params.at(0);
    return "none by " + command;
}

TEST_F(Journey, takesInEachQuestFromItsSceneToItsPicture)
{
    gameFlow()->unlockGame("quest_1");
    openMenu("QuestsMenu");
    player.click("quest_1 play");
    const std::vector<std::string> quests = gameFlow()->packageList.getChain("quest_1", true);
    for (const std::string& quest : quests)
    {
        player.lookForScreen(findScreen(quest, "show_teaser"));
        findEverything("Groups");
        player.lookForScreen(findScreen(quest, "show_layout"));
        player.click("next");
    }
    player.waitFor("menu of quests", [&] { return player.sees(quests.back() + " story"); });
}

TEST_F(Journey, takesInEachPuzzle)
{
    for (const std::string& puzzle : gameFlow()->packageList.getChain("puzzle_1", true))
    {
        openMenu("PuzzlesMenu");
        player.click(puzzle + " play");
        findEverything("Puzzle");
        player.click("root middle");    // "Continue"
    }
}

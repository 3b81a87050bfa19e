#include "app/WholeGame.h"
#include "core/Paths.h"
#include "game/state/GameFlow.h"
#include "media/MarkupText.h"
#include "online/cloud/CloudManager.h"
#include "online/cloud/SavePacker.h"
#include "planet/model/PlanetLogic.h"
#include "platform/SaveClaim.h"
#include "progression/achievements/AchievementsMng.h"
#include "ui/widgets/JButton.h"
#include "ui/widgets/Label.h"

#include <fstream>
#include <gmock/gmock.h>

namespace fs = std::filesystem;

namespace
{
struct SavedGame : WholeGame
{
    void makeLava()
    {
        playEpisode("main_game_1");
        GameFlow& flow = *gameFlow();
        const ReactionSource source("Fire", "Earth");
        flow.makeReaction(source, flow.getCurrentGame()->findReactionResult(source));
    }
    bool hasLava() { return gameFlow()->getGame("main_game_1")->getOpenedElements().contains("Lava"); }
    std::vector<std::string> listSaves()
    {
        SaveQueue::instance().finish();
        std::vector<std::string> names;
        for (const fs::directory_entry& entry : fs::directory_iterator(game->getSaveFolder()))
            names.push_back(entry.path().filename());
        return names;
    }
    JMessageBox* getFrontBox()
    {
        const auto& boxes = game->managers->screens.rootWidget.getChildren();
        return boxes.empty() ? nullptr : dynamic_cast<JMessageBox*>(boxes.back());
    }
    void becomePlayer(const std::string& name)
    {
        ProfileList& players = *getProfiles();
        players.add(name);
        players.setActive(name);
        game.play(1);
    }
    void switchSoundOff()
    {
        game->getConfig()->setBool("options_sound", false);
        getSoundManager()->soundEffectsOn = false;
    }
};
}

TEST_F(SavedGame, isAsItWasLeftForEachPlayerAndOnTheNextDay)
{
    Config* config = game->getConfig();
    config->setInt("initgame_params_mana", 77);
    switchSoundOff();
    makeLava();

    becomePlayer("Bob");
    EXPECT_TRUE(getSoundManager()->soundEffectsOn);
    EXPECT_NE(config->getInt("initgame_params_mana"), 77u);
    EXPECT_FALSE(hasLava());

    becomePlayer("Ada");
    for (const char* day : {"the same day", "the next day"})
    {
        EXPECT_FALSE(getSoundManager()->soundEffectsOn) << day;
        EXPECT_EQ(game->getConfig()->getInt("initgame_params_mana"), 77u) << day;
        EXPECT_TRUE(hasLava()) << day;
        game.startAgain();
    }
}

TEST_F(SavedGame, writesEverythingAnewWhenItsFolderHasVanished)
{
    makeLava();
    getAchievements()->completeAchievement(0, "605752");
    getPlanet()->stampNewElements();
    getPlanet()->save();
    gameFlow()->setCurrentGame("quest_1");
    Device::instance()->purchaseResultCallback("mana", "receipt", true, "");
    SaveQueue::instance().finish();
    const fs::path folder = getProfiles()->getBaseFolder();
    std::vector<fs::path> saves;
    for (const fs::path& part : {folder, fs::path(game->getSaveFolder())})
        for (const fs::directory_entry& entry : fs::directory_iterator(part))
            if (entry.is_regular_file() && entry.path().extension() != ".previous" &&
                entry.path().filename() != ".lock")
                saves.push_back(entry.path());
    EXPECT_THAT(saves, testing::Contains(folder / "purchases.xml"));
    const std::pair<const char*, std::function<void()>> accidents[] = {
        {"deleted", [&] { fs::remove_all(folder); }},
        {"emptied", [&] { std::ranges::for_each(saves, [](const fs::path& save) { fs::remove(save); }); }},
        {"deleted, and made again by a picture",
         [&]
         {
             fs::remove_all(folder);
             Device::instance()->writeSaveFile(getSavePath("promo/picture.png"), "downloaded");
         }},
    };
    for (int mana = 75; const auto& [what, happen] : accidents)
    {
        happen();
        game->getConfig()->setInt("initgame_params_mana", ++mana);
        game.play(2);
        SaveQueue::instance().finish();
        for (const fs::path& save : saves)
            EXPECT_TRUE(fs::exists(save)) << what << save;
        EXPECT_FALSE(SaveClaim().take(folder)) << what << ": a second game could start";
    }
    game.startAgain();
    EXPECT_EQ(getProfiles()->getActive()->getName(), "Ada");
    EXPECT_EQ(game->getConfig()->getInt("initgame_params_mana"), 78u);
    EXPECT_TRUE(hasLava());
    EXPECT_TRUE(getOpenedElements()->getElements().contains("Lava"));
    EXPECT_TRUE(getAchievements()->isAchievementDone("605752"));
    EXPECT_EQ(getPlanet()->countNewElements(), 0);

    for (const bool isAsked : {true, false})    // or the system ends it
    {
        SaveQueue::instance().finish();
        fs::remove_all(getProfiles()->getBaseFolder());
        if (isAsked)
            game->endGame();
        game.startAgain();
        EXPECT_TRUE(hasLava()) << isAsked;
    }
}

TEST_F(SavedGame, losesNothingWhenAnotherPlayerIsChosenAfterTheFolderHasVanished)
{
    makeLava();
    getAchievements()->completeAchievement(0, "605752");
    SaveQueue::instance().finish();
    fs::remove_all(getProfiles()->getBaseFolder());
    for (const char* player : {"Bob", "Ada"})
    {
        becomePlayer(player);
        EXPECT_EQ(hasLava(), player == std::string("Ada"));
        EXPECT_EQ(getAchievements()->isAchievementDone("605752"), player == std::string("Ada"));
    }
}

TEST_F(SavedGame, takesOverWhatAnOlderVersionSaved)
{
    game.startAgain(
        [](const std::string& folder)
        {
            std::ofstream(folder + "/config.txt") << "max_episode 3\nepisode 2\nhas_save_princess 1\n"
                                                     "passed_save_princess 0\nsound 0\n";
            std::ofstream(folder + "/found_elements_save.txt") << "Fire\r\nLava\r\n";
        });
    EXPECT_TRUE(hasLava());
    EXPECT_FALSE(game->getConfig()->getBool("options_sound"));
}

TEST_F(SavedGame, finishesADownloadThatItWasKilledIn)
{
    makeLava();
    const std::vector<std::string> saves = listSaves();
    const std::string archive = packSaveFiles(saves);

    game.startAgain(
        [&](const std::string& folder)
        {
            for (const std::string& save : saves)
                if (!save.starts_with("config"))
                    fs::remove_all(joinPath(folder, save));
            std::ofstream(folder + "/save_unpacking.zip", std::ios::binary) << archive;
        });
    EXPECT_TRUE(hasLava());
}

TEST_F(SavedGame, aDownloadTakesThePlaceOfWhateverIsPlayedMeanwhile)
{
    const char* const littleGames[] = {"dozovove", "rozevorez"};
    makeLava();
    getPlanet()->stampNewElements();
    getPlanet()->save();
    for (const char* package : littleGames)
    {
        gameFlow()->getGame(package)->set("userData", "score = 70");
        gameFlow()->getGame(package)->save();
    }
    const std::string archive = packSaveFiles(listSaves());

    const std::pair<const char*, const char*> places[] = {{"main_game_1", "Groups"},  {"main_game_1", "Planet"},
                                                          {"puzzle_1", "Puzzle"},     {"dozovove", "Dozovove"},
                                                          {"rozevorez", "RozevOrez"}, {"main_game_1", "Encyclopedia"}};
    for (const auto& [package, screen] : places)
    {
        SCOPED_TRACE(screen);
        for (const char* other : {"main_game_1", "dozovove", "rozevorez"})
            gameFlow()->resetGame(other);
        ASSERT_FALSE(hasLava());
        gameFlow()->setCurrentGame(package);
        openScreen(screen);
        std::optional<CloudManager> cloud(std::in_place);
        std::ofstream(getSavePath(downloadedSaves), std::ios::binary) << archive;
        cloud->showBox(CloudManager::DownloadWarning);
        game.play(1);
        ASSERT_NE(getBox(), nullptr);
        getBox()->findChildOf<JButton>("left")->click();
        game.play(3);
        ASSERT_NE(getBox(), nullptr);
        pressEscape();
        cloud.reset();
        EXPECT_EQ(game->getCurrentLayoutName(), "MainMenu");
        for (const char* when : {"at once", "on the next day"})
        {
            EXPECT_TRUE(hasLava()) << when;
            EXPECT_EQ(getPlanet()->countNewElements(), 0) << when;
            for (const char* little : littleGames)
                EXPECT_EQ(gameFlow()->getGame(little)->getUserDataScore(), 70) << little << " " << when;
            game.startAgain();
        }
    }
}

TEST_F(SavedGame, tellsEachTimeThatADiskIsFullAndBeforeItIsTooLate)
{
    SaveQueue::instance().finish();
    const fs::path folder = game->getSaveFolder();
    const auto find = [&](int number)
    {
        game->getConfig()->setInt("finds", number);
        game->getConfig()->save();
        const bool isSaved = SaveQueue::instance().finish();
        game.play(1);
        return isSaved;
    };
    const auto fillDisk = [&]
    {
        SaveQueue::instance().finish();    // the folder is written anew when it comes back
        fs::remove_all(folder);
        std::ofstream(folder) << "in the way";
    };

    for (int time = 1; time <= 2; ++time)
    {
        fillDisk();
        EXPECT_FALSE(find(2 * time));
        ASSERT_NE(getBox(), nullptr) << time;
        pressEscape();
        EXPECT_FALSE(find(2 * time + 100));
        EXPECT_EQ(getBox(), nullptr) << "the player knows";
        fs::remove(folder);
        EXPECT_TRUE(find(2 * time + 1));
    }

    fillDisk();
    find(10);
    JMessageBox* const news = getBox();
    ASSERT_NE(news, nullptr);
    for (int time = 1; time <= 2; ++time)
        game->endGame();    // the window's own button
    game.play(1);
    EXPECT_NE(getFrontBox(), news) << "the question has to wait";
    pressEscape();
    EXPECT_EQ(getFrontBox(), news) << "asked twice";
    pressEscape();
    EXPECT_EQ(getFrontBox(), nullptr);

    game->confirmExitGame();
    game.play(1);
    getBox()->findChildOf<JButton>("left")->click();    // "Yes"
    game.play(1);
    for (const bool isFull : {true, false})
    {
        ASSERT_NE(getFrontBox(), nullptr) << "something isn't saved yet";
        if (!isFull)
            fs::remove(folder);
        getFrontBox()->findChildOf<JButton>("left")->click();    // "Try again"
        game.play(1);
    }
    EXPECT_EQ(getFrontBox(), nullptr);
    EXPECT_TRUE(fs::exists(folder / "config.txt"));
    game.startAgain();
    EXPECT_EQ(game->getConfig()->getInt("finds"), 10u);
}

TEST_F(SavedGame, cutsNoFolderInTwoWhenItTellsWhereItCannotSave)
{
    const std::vector<std::string> folders = {"home",         "marguerite", "settings-of-everybody",
                                              "applications", "Quorv",      "Quorvane"};
    std::string path;
    for (const std::string& folder : folders)
        path += "/" + folder;
    sendTextEvent("event_save_homeless", nullptr, path);
    game.play(1);
    ASSERT_NE(getBox(), nullptr);
    const auto& text = *dynamic_cast<Label*>(getBox()->findChild("message", true));
    const std::string lines = fitMarkupText(text.getText(), text.getFont(), text.getRect().width, text.lineHeight);
    for (const std::string& folder : folders)
        EXPECT_THAT(lines, testing::HasSubstr(folder));
}

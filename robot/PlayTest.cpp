// Evenings with the game, each with something else that there is to do. Most screens are left as pictures for somebody
// to look at.
#include "core/Xml.h"
#include "robot/RobotPlayer.h"
#include "robot/StandInServices.h"

#include <gtest/gtest.h>
#include <map>
#include <set>
#include <tinyxml.h>

// The size of the game's window, with which each test is run. The width alone tells the pictures
// and test names apart, so two sizes must not share it.
struct ScreenSize
{
    int width, height;
};

// Plays whole evenings through the robot. The methods are steps that several tests put together;
// each one relies on the screen, and often on the finds, that the step before has left. leave ends
// the game, and startAgain must follow before anything else is clicked.
class Play : public testing::TestWithParam<ScreenSize>
{
protected:
    void takePicture(const std::string& name)
    {
        player.getScreen();    // at rest
        // The width comes first, as in "1366-menu.png", so that the runs on both screens keep
        // their pictures apart.
        EXPECT_TRUE(player.saveScreenshot(SCREENSHOTS "/" + std::to_string(GetParam().width) + "-" + name + ".png"));
    }
    void visit(const std::string& screen, const std::string& picture)
    {
        player.lookForScreen(screen);
        takePicture(picture);
    }

    // The playfield has two sides, each with its own open group. The same group may be opened on
    // both, as solvePuzzle does with the Skies.
    void openGroups(const std::string& left, const std::string& right)
    {
        player.click("left " + left);
        player.click("right " + right);
    }
    // Waits for a discovery to be shown in full, closes it and waits for the playfield it came
    // from, which is "Groups" or "Puzzle".
    void seeResult(const std::string& group, const std::string& element, const std::string& playfield)
    {
        player.lookForScreen("ReactionResult");
        player.lookFor("elements " + element);
        player.lookFor("groups " + group);    // drops in last
        takePicture(element);
        player.click("back");
        player.lookForScreen(playfield);
    }
    // Starts at the main menu and ends in the first puzzle.
    void openPuzzle()
    {
        player.click("play");
        player.click("item_PuzzlesMenu");
        player.lookFor("puzzle_1 play");
        takePicture("puzzles");
        player.click("puzzle_1 play");
        visit("Puzzle", "puzzle");
    }
    // Four taps in a fixed order, with the fish twice. Switching the children's mode on takes the
    // whole secret twice, switching it off once.
    void enterSecret()
    {
        for (const char* element : {"Fish", "Book", "Fish", "Air"})
            player.click(element);
    }
    // The first click on "play" leads straight to the groups. Only after a return to the main menu
    // does it open the menu with quests, puzzles and little games, from which the callers go on.
    void openPlayMenu()    // on the first evening
    {
        player.lookFor("middle");
        player.press("m");    // the robot's name
        player.click("middle");
        player.click("play");
        player.lookForScreen("Groups");
        goToMenu();
        player.click("play");
    }
    void goToMenu()
    {
        while (player.getScreen() != "MainMenu")
            player.press("Escape");
    }
    // Works from any screen that Escape leads away from. An end with another code than 0 fails the
    // test and prints the log.
    void leave()
    {
        goToMenu();
        player.press("Escape");
        player.click("left");    // "Yes"
        ASSERT_EQ(player.waitForEnd(), 0) << player.getLog();
    }

    void prepareQuests(int halves);
    void lookAtQuests(const std::string& moment);
    void discover();
    void takeHint();
    void solvePuzzle();
    void tryLittleGames();
    void switchChildrenModeOn();
    void switchChildrenModeOff();
    void findEverythingAgain();
    void findAll();
    void openTreasure(const std::string& picture);
    void solveRiddle();
    void earnMana();
    void openPuzzleForMana();
    void shop();
    void takeGift();
    void turnWheel();
    void watchScene();
    void skipScene();

    // Stands before the player, so the services are up before the game starts and outlast it.
    StandInServices services{StandInServices::Refusing};    // which nobody on these evenings may notice
    RobotPlayer player{GetParam().width, GetParam().height};
};

// Starts on the groups with nothing found. Lava is looked for again by takeHint and on the next
// day, so this step has to come first.
void Play::discover()
{
    openGroups("Flames", "Ground");
    player.lookFor("right Earth");
    takePicture("elements");
    player.drag("left Fire", "right Earth");
    seeResult("Flames", "Lava", "Groups");

    player.click("left Flames");
    player.drag("left Fire", "left Lava");    // nothing comes of it
    // A pair that makes nothing must leave the player where he is, without a result screen.
    EXPECT_EQ(player.getScreen(), "Groups");
    player.click("left group");    // closes it
    player.lookFor("left Flames");
}

// Using the hint makes a discovery, so the result screen has to be closed before the log can be
// opened. The log must also show the Lava that discover found.
void Play::takeHint()
{
    player.click("toolbar hint");
    player.lookFor("hint3 use");
    takePicture("hints");
    player.click("hint3 use");    // brings two elements together
    player.lookForScreen("ReactionResult");
    player.click("back");
    player.click("toolbar log");
    player.lookFor("left Lava");
    takePicture("log");
}

// A snowman, and the last step taken back
void Play::solvePuzzle()
{
    // Each step needs the result of the one before: Steam and Air make Cloud, Cloud and Air make
    // Snow, Snow and Human make Snowman.
    openGroups("Waters", "Skies");
    player.drag("left Steam", "right Air");
    seeResult("Skies", "Cloud", "Puzzle");
    openGroups("Skies", "Skies");
    player.drag("left Cloud", "right Air");
    seeResult("Skies", "Snow", "Puzzle");
    openGroups("Skies", "People");
    player.drag("left Snow", "right Human");
    seeResult("Wonders", "Snowman", "Puzzle");
    player.lookFor("middle");
    takePicture("solved");
    player.click("middle");
    player.click("undo");
    // Undoing the last step gives the Human back. findEverythingAgain looks for the Human and the
    // Snow later, so the puzzle must be left in this state.
    seeResult("People", "Human", "Puzzle");
}

void Play::tryLittleGames()
{
    goToMenu();
    player.click("play");
    player.click("minigames");
    const struct
    {
        const char *button, *screen, *picture;
    } games[] = {{"play_rozevorez", "RozevOrez", "falling-game"}, {"play_dozovove", "Dozovove", "swapping-game"}};
    // Each round begins and ends on the list of little games, so the way back by Escape is checked
    // for both.
    for (const auto& [button, screen, picture] : games)
    {
        visit("MiniGames", "little-games");
        player.click(button);
        visit(screen, picture);
        player.press("Escape");
    }
    player.lookForScreen("MiniGames");
}

void Play::switchChildrenModeOn()
{
    goToMenu();
    player.click("options");
    player.click("kids_off");
    visit("PinCode", "secret");
    // Asked for twice before the mode is on; the button "kids_on" then shows that it worked.
    enterSecret();
    enterSecret();
    player.lookFor("kids_on");
    takePicture("options");
}

void Play::switchChildrenModeOff()
{
    goToMenu();
    player.click("options");
    // The button carries the state that is now in force, so finding "kids_on" here also shows that
    // the mode has outlasted a restart.
    player.click("kids_on");
    enterSecret();
    player.lookFor("kids_off");
}

// Runs after a restart and checks what the first evening left: achievements, the puzzle as it was
// after the undo, and the Lava in the main game.
void Play::findEverythingAgain()
{
    player.click("achievements");
    player.lookFor("reset");    // only for somebody who has some
    takePicture("achievements");
    player.click("back");

    openPuzzle();
    openGroups("People", "Skies");
    player.lookFor("left Human");
    player.lookFor("right Snow");
    goToMenu();

    player.click("play");
    player.click("item_MainGameMenu");
    player.click("main_game_1 play");
    player.lookForScreen("Groups");
    player.click("left Flames");
    player.lookFor("left Lava");
    takePicture("next-day");
}

// The order matters: the hint needs the groups that discover leaves open, and the second half only
// finds what the first half has done and saved. The children's mode is left on over the restart
// and switched off at the end.
TEST_P(Play, aFirstEvening)
{
    player.lookFor("middle");
    player.press("m");    // the robot's name
    takePicture("name");
    player.click("middle");
    player.lookFor("play");
    takePicture("menu");
    player.click("play");
    visit("Groups", "groups");

    discover();
    takeHint();
    goToMenu();
    openPuzzle();
    solvePuzzle();
    tryLittleGames();
    switchChildrenModeOn();
    leave();

    player.startAgain();
    findEverythingAgain();
    switchChildrenModeOff();
    leave();
}

// From the main menu to the first treasure. It is used before and after the riddle is solved, so
// the caller names the picture.
void Play::openTreasure(const std::string& picture)
{
    player.click("play");
    player.lookFor("button_artifacts artifacts");
    takePicture(picture);
    player.click("button_artifacts artifacts");
    visit("ArtifactsMenu", "treasures");
    // Only asked, not waited for: on a later visit there is no present, and lookFor would fail.
    if (player.sees("root middle"))
        player.click("root middle");    // a present for the first visit
    player.click("01_hot_spring");
}

// Its answer is tapped in the list.
void Play::solveRiddle()
{
    player.lookForScreen("Artifacts");
    int letter = 4;    // A, E and F come first
    for (const char* element : {"Lava", "Mountain", "Steam"})
    {
        // The three names are in alphabetical order, so their letters have the numbers 4, 5 and 6.
        // Another find with an earlier letter would move these numbers.
        player.click("index " + std::to_string(letter++));
        player.click(std::string("search ") + element);
    }
    takePicture("riddle");
    player.click("submit normal");
    player.lookFor("middle");
    takePicture("riddle-solved");
    player.click("root share");
    player.lookFor("sharing");
    takePicture("share-treasure");
    player.click("root right");    // rather not
    player.lookForScreen("ArtifactsMenu");
    player.lookFor("ArtifactsDesc wiki");
    takePicture("treasure");
}

// The three discoveries are the answer to the riddle, so they have to be made before it can be
// tapped in. After the restart the description is there at once, without solving anything again.
TEST_P(Play, aTreasure)
{
    player.lookFor("middle");
    player.press("m");
    player.click("middle");
    player.click("play");
    player.lookForScreen("Groups");
    const struct
    {
        const char *left, *element, *right, *other, *group, *result;
    } discoveries[] = {{"Flames", "Fire", "Ground", "Earth", "Flames", "Lava"},
                       {"Flames", "Fire", "Waters", "Water", "Waters", "Steam"},
                       {"Ground", "Earth", "Skies", "Air", "Ground", "Mountain"}};
    // No pair uses the result of another one, so these could be made in any order.
    for (const auto& [left, element, right, other, group, result] : discoveries)
    {
        openGroups(left, right);
        player.drag(std::string("left ") + element, std::string("right ") + other);
        seeResult(group, result, "Groups");
    }
    player.click("toolbar log");
    takePicture("news");
    goToMenu();
    openTreasure("new-riddle");
    solveRiddle();
    leave();

    player.startAgain();
    openTreasure("old-riddle");
    player.lookFor("ArtifactsDesc wiki");
    leave();
}

// Saves of all quests, as if none, half or all of each group were found.
void Play::prepareQuests(int halves)
{
    // Writes the saves of all six quests from the game's own data, so the lists of elements need
    // not be repeated here. The folder "m" belongs to the player whose name openPlayMenu has typed
    // in.
    for (const std::string number : {"1", "2", "3", "4", "5", "6"})
    {
        TiXmlDocument episode, elements;
        const std::string folder = GAME_DATA "/data/quest_" + number;
        ASSERT_TRUE(episode.LoadFile(folder + "/episode.xml") && elements.LoadFile(folder + "/elements.xml"));
        // A set, because an element from the start may also be in a group and must not be saved
        // twice.
        std::set<std::string> found;
        const TiXmlElement* const start = episode.RootElement()->FirstChildElement("Start");
        for (auto* element : getXmlChildren(start))
            found.insert(element->GetText());
        std::map<std::string, std::vector<std::string>> groups;
        for (auto* element : getXmlChildren(elements.RootElement()))
            groups[element->Attribute("group")].push_back(element->GetText());
        // Rounds a half up: of five names, 0 halves give 0, one half gives (5 + 1) / 2 = 3 and two
        // give (10 + 1) / 2 = 5. The elements of the start are there in any case.
        for (const auto& [group, names] : groups)
            found.insert(names.begin(), names.begin() + (std::ssize(names) * halves + 1) / 2);

        std::string save = "<Save><ElementList>";
        for (const std::string& name : found)
            save += "<Element name='" + name + "' count='1'/>";
        save += "</ElementList><Unlocked value='1'/><CanOpened value='1'/>";
        if (halves > 0)    // the scene before the quest has been seen
            save += "<Actions><Condition id='chapter_1'><Command id='status' completed='1'/><Command id='teaser' "
                    "completed='1'/><Command id='teaser_shown' completed='1'/></Condition></Actions>";
        player.writeSave("m/quest_" + number + "_save.xml", save + "</Save>");
    }
}

// Starts at the main menu. Going back from a story leads to the list of quests again, so the next
// one can be clicked directly.
void Play::lookAtQuests(const std::string& moment)
{
    player.click("play");
    player.click("item_QuestsMenu");
    for (const char* quest : {"quest_1", "quest_2", "quest_3", "quest_4", "quest_5", "quest_6"})
    {
        player.click(std::string(quest) + " story");
        visit(std::string(quest) + "_progress", std::string(quest) + "-" + moment);
        player.click("back");
        player.lookForScreen("PlayMenu");
    }
}

TEST_P(Play, thePicturesOfTheQuests)
{
    openPlayMenu();
    const char* const moments[] = {"start", "middle", "end"};
    // The half-filled saves come last, so that the quest opened after the loop is in its middle.
    // The number of halves also picks the name: 0 is "start", 2 is "end", 1 is "middle".
    for (const int halves : {0, 2, 1})
    {
        // The game must be closed while its saves are replaced; it reads them at the next start.
        leave();
        prepareQuests(halves);
        player.startAgain();
        lookAtQuests(moments[halves]);
    }
    player.click("quest_1 play");
    player.lookForScreen("Groups");
    player.click("story");
    player.lookForScreen("quest_1_progress");
}

void Play::findAll()
{
    // The list is read again after each click, since a found thing leaves it. The loop ends when
    // nothing is left, and then the message about it has to appear.
    for (auto things = player.getItemsIn("scene"); !things.empty(); things = player.getItemsIn("scene"))
        player.click("scene " + things.front());
    player.lookFor("middle");
}

// Opens the same picture three times, and each time the things are asked for in another way: by
// words, outlines and recipes. The second picture is still locked and only says what it needs.
TEST_P(Play, somethingIsFoundInTheAttic)
{
    openPlayMenu();
    player.click("button_hidden hidden");
    visit("HOGMenu", "pictures");
    player.click("hog_game_1 game");    // what the garden asks for
    player.lookFor("center Butterfly");
    takePicture("locked");
    player.click("middle");

    player.click("hog_game_0 game");
    visit("HOG", "words");
    const auto words = player.getItemsIn("scene");
    player.click(GetParam().width / 2, 150);    // only the window
    player.click("hint btn");
    // Neither a click beside the things nor a hint may count as a find.
    EXPECT_EQ(player.getItemsIn("scene"), words);
    takePicture("hint");
    findAll();
    takePicture("found");
    player.click("middle");

    player.click("hog_game_0 game");
    visit("HOG", "outlines");
    player.click("scene " + player.getItemsIn("scene").front());
    const auto rest = player.getItemsIn("scene");
    // One of five things has been found. Leaving the picture and coming back must keep the other
    // four, in the same order.
    EXPECT_EQ(rest.size(), 4);
    player.click("toolbar back");
    player.click("hog_game_0 game");
    player.lookForScreen("HOG");
    EXPECT_EQ(player.getItemsIn("scene"), rest);
    findAll();
    player.click("middle");

    player.click("hog_game_0 game");
    visit("HOG", "recipes");
    findAll();
    player.click("middle");
    leave();
}

// One discovery is made first, so that the planet has something to replay.
TEST_P(Play, theWorldFromAbove)
{
    openPlayMenu();
    player.click("main_game_1 play");
    player.lookForScreen("Groups");
    openGroups("Flames", "Ground");
    player.drag("left Fire", "right Earth");
    seeResult("Flames", "Lava", "Groups");

    player.click("toolbar planet");
    player.lookForScreen("Planet");
    player.lookFor("toolbar back");    // after its introduction
    takePicture("planet");
    player.click("missions slot_0");
    player.lookFor("middle");
    takePicture("mission");
    player.click("middle");
    player.click("rot_left");
    player.click("toolbar cinema");    // over in a few seconds, as there is one find
    player.lookFor("toolbar back");
    takePicture("planet-replay");
    player.click("toolbar back");    // the first time it leads on
    player.lookForScreen("HOG");
}

// Opens both little games from the list and leaves them by Escape.
TEST_P(Play, theLittleGames)
{
    openPlayMenu();
    player.click("minigames");
    visit("MiniGames", "little-games");

    player.click("play_dozovove");
    player.lookFor("read");    // the first lesson, once the field is full
    takePicture("neighbours");
    player.click("read");
    player.click("help");
    player.lookFor("close_help");
    takePicture("neighbours-help");
    // Escape closes only the help at first, which the hint button shows; the next one leaves the
    // game.
    player.press("Escape");
    player.lookFor("hint");
    player.press("Escape");
    player.lookForScreen("MiniGames");

    player.click("play_rozevorez");
    visit("RozevOrez", "falling-finds");
    player.press("Escape");
    player.lookForScreen("MiniGames");
    leave();
}

// A new group brings the mana without which the surprise would stay too dear.
void Play::earnMana()
{
    const struct
    {
        const char *left, *element, *right, *other, *group, *result;
    } discoveries[] = {{"Flames", "Fire", "Waters", "Water", "Waters", "Steam"},
                       {"Waters", "Steam", "Skies", "Air", "Skies", "Cloud"},
                       {"Skies", "Cloud", "Flames", "Fire", "Flames", "Lightning"},
                       {"Flames", "Lightning", "Waters", "Water", "Wonders", "Life"}};
    // The order matters here: Steam, Cloud and Lightning are each used by the discovery that
    // follows.
    for (const auto& [left, element, right, other, group, result] : discoveries)
    {
        openGroups(left, right);
        player.drag(std::string("left ") + element, std::string("right ") + other);
        seeResult(group, result, "Groups");
    }
}

// Needs enough mana for the puzzle. The lock is gone when the button says "play" instead.
void Play::openPuzzleForMana()
{
    player.click("play");
    player.click("item_PuzzlesMenu");
    player.click("puzzle_2 locked");
    player.lookFor("left");
    takePicture("unlock");
    player.click("left");
    player.lookFor("puzzle_2 play");
}

void Play::shop()
{
    player.click("MainMenu shop");
    visit("Shop", "shop");
    // Both goods are paid for with a confirmation, so the second can be bought only after the
    // first dialog is closed.
    for (const char* good : {"hint1", "hint3"})
    {
        player.click(std::string(good) + " buy");
        player.lookFor("left");
        takePicture("buy");
        player.click("left");
    }
    // After the purchases the bonus pack cannot be bought. takeGift expects the opposite, so it
    // has to follow this step.
    player.lookFor("bonuspack disabled");
}

void Play::takeGift()
{
    player.click("Shop gifts");
    visit("ShopGifts", "gifts");
    player.click("free0 btn");
    player.lookFor("middle");
    takePicture("reward");
    player.click("middle");
    player.click("ShopGifts back");
    // The gift has made the bonus pack affordable, which shows that the reward has really arrived.
    player.lookFor("bonuspack buy");
}

void Play::turnWheel()
{
    player.click("Shop wheel");
    visit("Fortune", "wheel");
    player.click("spin_free");
    // Waits until the wheel has begun to turn. Without this, hasStopped could be true before
    // anything has moved.
    player.lookFor("spin_disabled");
    // The wheel may end in two ways: with a message to close, or with its button free again.
    const auto hasStopped = [this] { return player.sees("middle") || !player.sees("spin_disabled"); };
    EXPECT_TRUE(player.waitUntil(hasStopped));
    takePicture("prize");
}

// The steps hang together by the mana: discoveries earn it, the puzzle and the shop spend it, and
// the gift brings more.
TEST_P(Play, aVisitToTheShop)
{
    player.lookFor("middle");
    player.press("m");
    player.click("middle");
    player.click("play");
    player.lookForScreen("Groups");
    earnMana();
    goToMenu();
    openPuzzleForMana();
    goToMenu();
    shop();
    takeGift();
    turnWheel();
    leave();
}

// The first time from its first line to its last, the second time without patience.
void Play::watchScene()
{
    // Nothing is clicked here, so the scene must lead on to the groups by itself.
    player.lookForScreen("quest_1_teaser");
    takePicture("scene");
    player.lookForScreen("Groups");    // half a minute later
    takePicture("quest");
}

// Starts at the list of quests. Resetting the quest brings its scene back, which would otherwise
// have been seen already.
void Play::skipScene()
{
    player.click("start_over");
    player.click("reset_quest_1");
    player.click("left");    // "Yes"
    player.lookForScreen("quest_1_teaser");
    // Five clicks on the scene have to be enough to get through it.
    for (int moments = 5; moments > 0; --moments)
        player.click(GetParam().width / 2, 300);
    player.lookForScreen("Groups");
}

// The quest has to be unlocked before its scene can play. Starting over then gives the second
// showing, within the same evening.
TEST_P(Play, theSceneBeforeAQuest)
{
    openPlayMenu();
    player.click("item_QuestsMenu");
    player.click("quest_1 locked");
    player.click("left");    // for the mana that everybody begins with
    player.click("quest_1 play");
    watchScene();
    goToMenu();
    player.click("play");
    player.click("item_QuestsMenu");
    skipScene();
    leave();
}

// Runs each test of Play once for each size. The width ends the test's name, as in
// "OnEachScreen/Play.aTreasure/1366", which is why it must differ between sizes.
INSTANTIATE_TEST_SUITE_P(OnEachScreen, Play, testing::Values(ScreenSize{1366, 768}, ScreenSize{1024, 768}),
                         [](const auto& info) { return std::to_string(info.param.width); });

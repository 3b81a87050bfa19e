/*
 * Plays whole searches on a faked screen: clicks, passing time and changes of screen go in, and
 * the counter, the list, the layers and the messages are checked. Most tests begin with play() or
 * playWordsUpTo(), which write the files, load the game and set the screen that the helpers
 * search. Flights and fades take time, so they are checked before and after the moment they should
 * end. The last three tests need no game and check plain functions for paths, placing and flights.
 */
#include "core/Crypto.h"
#include "hog/HOGFixture.h"
#include "hog/panel/HOGBoardController.h"
#include "hog/panel/HOGTaskItem.h"
#include "hog/scene/HOGImageLayer.h"
#include "hog/scene/HOGItemSplineMover.h"
#include "ui/widgets/Label.h"

#include <gmock/gmock.h>

using testing::ElementsAre;
using testing::IsEmpty;
using testing::SizeIs;
using testing::UnorderedElementsAre;

// The screen of a game whose things a, b and so on lie side by side, each 40 units large, 100 from one to the next.
struct HOGScreen : testing::Test, HOGFixture
{
    HOGScreen()
    {
        write("hog/template_word_item.xml", "<Widget width='80' height='40'><Text name='txt'/></Widget>");
        write("hog/template_silhouette_item.xml", "<Widget><Image name='icon'/></Widget>");
        write("hog/template_reaction_item.xml",
              "<Widget width='80' height='40'><Widget name='slot_0'/><Widget name='slot_2'/></Widget>");
        write("hog/template_reaction_item_ani.xml", R"(<Image><AnimController name="blink" autoPlay="0"/></Image>)");
        write("hog/efx_hint_base.xml", "<Image/>");
        // The hint's effect waits 3 seconds and then removes itself; the test of the hints counts
        // on this length.
        write("hog/efx_hint.xml", "<Image><AnimController><ActionChain><EfxWait duration='3'/><EfxMarkedForDelete/>"
                                  "</ActionChain></AnimController></Image>");
        write("hog/miss.xml", "<Widget><AnimController><EfxMarkedForDelete/></AnimController></Widget>");
        addPicture("outline.png", 50, 50);
        config.setInt("hog_win_reward_factor", 5);
    }

    // A test may call this again: the files are written before reload() reads them, and the visit
    // to Elsewhere makes the player enter HOG afresh.
    void play(const std::string& scenario, const std::string& things)
    {
        addGame("hog_game_0", scenario, things);
        games().reload();
        show("Elsewhere");
        screen = show("HOG", R"(<Layout>
            <HOGWidget width="1366" height="768"/>
            <HOGBlinker width="1366" height="768"><HOGTaskWidget width="800" height="50">
                <PageController name="mode_page">
                <Widget name="mode_1"><HOGWorldBoard name="board" y="600" width="800" height="100"/></Widget>
                <Widget name="mode_2"><HOGContoursBoard name="board" y="600" width="800" height="100"/></Widget>
                <Widget name="mode_4"><HOGReactionBoard name="board" y="600" width="800" height="100"/></Widget>
            </PageController></HOGTaskWidget></HOGBlinker>
            <HOGFlyController width="1366" height="768"/>
            <HOGGameProgress name="found"><Text name="value"/></HOGGameProgress>
            <Widget name="toolbar" width="1366" height="768">
                <HOGHintController name="hint" x="1200" y="700" width="100" height="50">
                    <Button name="btn" width="100" height="50"/><Text name="count"/>
                </HOGHintController>
            </Widget></Layout>)");
        frame();
    }
    void playWordsUpTo(char last)    // from a on
    {
        // Up to 'c' this makes three Object tags and the things "a b c", so whatever lies in the
        // picture is also asked for.
        std::string objects, things;
        for (char name = 'a'; name <= last; ++name)
        {
            objects += std::string("<Object name='") + name + "'/>";
            things += std::string(name == 'a' ? "" : " ") + name;
        }
        play("<Scenario id='s' mode='1'><Objects>" + objects + "</Objects></Scenario>", things);
    }

    HOGTask& task() { return games().getCurrentGame()->task; }
    void clickThing(const std::string& name)
    {
        // For c the left edge is 200 and the click goes to (220, 120). That is 20 pixels down its
        // picture, below the 10 transparent rows at the top.
        const float left = 100.0f * (name[0] - 'a');
        click({left + 20, 120, 0});
    }
    HOGImageLayer* findLayer(const std::string& name)    // null when it isn't in the picture
    {
        return screen->findChild("hog_level", true)->findChildOf<HOGImageLayer>(name, false);
    }
    // Time runs in frames of 20 ms, 50 to the second, so wait(0.1) is 5 frames.
    void wait(double seconds) { frames(static_cast<int>(seconds * 50), 20); }

    HOGBoardController* board()
    {
        // The boards of all modes share the name "board", so the page of the current mode has to
        // be found first.
        return screen->findChild("mode_" + std::to_string(task().getMode()), true)
            ->findChildOf<HOGBoardController>("board");
    }
    std::vector<std::string> listed()    // in their cells
    {
        // The names stand in the order of the cells, and a free cell stays an empty text.
        std::vector<std::string> names(board()->capacity());
        for (const auto& [object, item] : board()->getItems())
            names[item->index] = object->name;
        return names;
    }
    std::string textOf(const std::string& name) { return screen->findChildOf<Label>(name)->getText(); }

    Layout* screen = nullptr;
};

TEST_F(HOGScreen, thingsAreFoundByClicksAndFlyToTheTask)
{
    play("<Scenario id='s' mode='1'><Objects><Object name='b'/><Object name='d'/></Objects></Scenario>", "a b c d");
    EXPECT_THAT(listed(), ElementsAre("b", "d"));
    for (const ofPoint& place : {ofPoint{20, 120}, ofPoint{130, 400}})    // a, which nobody asks for; the wall
    {
        click(place);
        EXPECT_TRUE(screen->findChild("miss", true));
        // The miss removes itself in this time. Otherwise the next click could pass on the old
        // one, and the later check for none would fail.
        wait(0.1);
    }
    EXPECT_EQ(textOf("value"), "0/2");

    click({30, 20, 0});    // the list
    clickThing("b");
    EXPECT_FALSE(screen->findChild("miss", true));
    // A second click on the same thing must not count again.
    clickThing("b");
    EXPECT_EQ(textOf("value"), "1/2");
    HOGTaskItem* item = board()->findItem(task().getActiveItems()[0]);
    const uint32_t usual = item->getColor();
    // The entry changes when the thing arrives, not at the click: it is as usual after 1.9
    // seconds, and at 2.6 its top byte is 0x4C, 76 of 255.
    wait(1.9);
    EXPECT_EQ(item->getColor(), usual);
    wait(0.7);
    EXPECT_EQ(item->getColor(), 0x4CFFFFFFu);

    clickThing("d");
    // The win waits for the last flight too: there is no message after 1.5 seconds, but there is
    // one by 2.7.
    wait(1.5);
    EXPECT_THAT(messages, IsEmpty());
    wait(1.2);
    EXPECT_THAT(messages, ElementsAre("HOG_WIN_MSG"));
    EXPECT_EQ(findCommodity("mana")->getFreeAmount(), 1010);
    EXPECT_FALSE(task().isActive());
}

TEST_F(HOGScreen, aThingWhosePictureIsOpaqueEverywhereIsFound)
{
    play("<Scenario id='s' mode='1' objects='1'/>", "a");
    // 40 x 40 pixels, each with an alpha of 255.
    const std::string picture = "iVBORw0KGgoAAAANSUhEUgAAACgAAAAoCAYAAACM/rhtAAAANElEQVR42u3OMQ0AAAwDoPo33apYsgMUkD4X"
                                "QUFBQUFBQUFBQUFBQUFBQUFBQUFBQUHBGwMAnOhpy2FrwgAAAABJRU5ErkJggg==";
    // The scene is already open with the usual picture, so after the swap the screen is left and
    // entered again.
    device.files[getImagePath("hog/hog_game_0/thing.png", 0)] = base64Decode(picture);
    show("Elsewhere");
    navigation.setLayout("HOG");
    clickThing("a");
    EXPECT_EQ(task().getFound(), 1);
}

TEST_F(HOGScreen, whatWaitsTakesThePlaceOfWhatWasFound)
{
    // Ten words meet eight cells, so i and j have to wait, and a click on i counts for nothing
    // until it is listed.
    playWordsUpTo('j');
    EXPECT_THAT(listed(), ElementsAre("a", "b", "c", "d", "e", "f", "g", "h"));

    clickThing("i");
    EXPECT_EQ(task().getFound(), 0);
    // Only the third cell changes: i moves in where c was, and the others keep their places.
    clickThing("c");
    wait(3.2);
    EXPECT_THAT(listed(), ElementsAre("a", "b", "i", "d", "e", "f", "g", "h"));

    // Whoever comes back finds the same, but for the gap.
    show("Elsewhere");
    show("HOG", "<Layout/>");
    EXPECT_THAT(listed(), SizeIs(8));
    EXPECT_EQ(task().getFound(), 1);
    EXPECT_FALSE(findLayer("c"));
}

TEST_F(HOGScreen, foundWordsMakeRoomForWaitingOnes)
{
    // Nine words, of which a and b are found, leave seven. On the return they close up from the
    // first cell, so the eighth is empty.
    playWordsUpTo('i');
    clickThing("a");
    clickThing("b");
    show("Elsewhere");    // while both fly
    navigation.setLayout("HOG");
    EXPECT_THAT(listed(), ElementsAre("c", "d", "e", "f", "g", "h", "i", ""));
}

TEST_F(HOGScreen, whatASmallerBoardHasNoRoomForIsListedLater)
{
    // The task must come to its end with and without a picture for the flight.
    for (const char* picture : {"", "fly.png"})
    {
        playWordsUpTo('j');
        for (HOGItemObject* thing : task().getActiveItems())
        {
            // All ten are marked as listed, two more than there are cells, and a to h are found
            // without a click. Both i and j must still come up for the player to finish.
            thing->flyFile = picture;
            thing->onBoard = true;
            if (thing->name < "i")
                task().markFound(*thing);
        }
        show("Elsewhere");
        navigation.setLayout("HOG");
        EXPECT_THAT(listed(), testing::Contains("i"));
        clickThing("i");
        wait(3.2);
        clickThing("j");
        wait(3.2);
        EXPECT_FALSE(task().isActive()) << picture;
    }
}

TEST_F(HOGScreen, aTaskThatWasFoundOutBeforeLeavingEndsOnTheNextVisit)
{
    play("<Scenario id='s' mode='2' objects='1'/>", "a:o");
    // The screen is left before the thing arrives, so the win isn't announced elsewhere. It comes
    // on the return, without another click.
    clickThing("a");
    show("Elsewhere");
    wait(3);
    EXPECT_THAT(messages, IsEmpty());
    navigation.setLayout("HOG");
    EXPECT_THAT(messages, ElementsAre("HOG_WIN_MSG"));
}

TEST_F(HOGScreen, aRecipeIsSolvedByWhatItMakes)
{
    // The entry shows the recipe "fire,water,?". Only a has a recipe, so the test can count on a
    // being the one asked for.
    play("<Scenario id='s' mode='4' objects='1'/>", "a:r b");
    const Widget* unknown = screen->findChild("?", true);
    const Widget* result = screen->findChild("a", true);
    ASSERT_TRUE(unknown && screen->findChild("fire", true));
    clickThing("a");
    // The question mark stays while the thing flies: it is there after 1 second and has given way
    // to a after 2.2.
    wait(1);
    EXPECT_TRUE(unknown->isVisible());
    wait(1.2);
    EXPECT_FALSE(unknown->isVisible());
    EXPECT_TRUE(result->isVisible());
}

TEST_F(HOGScreen, hintsShowWhatIsListedAndNotYetShown)
{
    play("<Scenario id='s' mode='1'><Objects><Object name='b'/></Objects></Scenario>", "a b");
    const auto press = [&] { click({1250, 725, 0}); };
    HOGImageLayer* const layer = findLayer("b");
    EXPECT_EQ(textOf("count"), "3");
    press();
    EXPECT_EQ(textOf("count"), "2");
    wait(1);
    EXPECT_FALSE(layer->hasHintEffect());
    // Neither a hint on its way nor one that still shows lets a further press cost anything, so
    // the count stays at 2.
    press();
    EXPECT_EQ(textOf("count"), "2") << "it is on its way";
    wait(3);
    EXPECT_TRUE(layer->hasHintEffect());
    press();
    EXPECT_EQ(textOf("count"), "2");
    // The effect shows by second 4 and lasts 3, so it is over by second 7; this check comes at
    // 7.5.
    wait(3.5);
    EXPECT_FALSE(layer->hasHintEffect());

    // Leaving the screen ends an effect, even one that has just begun.
    layer->showHintEffect();
    show("Elsewhere");
    navigation.setLayout("HOG");
    EXPECT_FALSE(layer->hasHintEffect());

    // This uses up the two hints that are left.
    findCommodity("hog_hint")->spend(2);
    press();
    EXPECT_THAT(messages, ElementsAre("HOG_NO_TIPS"));
}

TEST_F(HOGScreen, anotherPlayerMayComeWhileASceneIsOpen)
{
    play("<Scenario id='s' mode='1' objects='2'/>", "a b");
    clickThing("a");
    // The games are reloaded from another folder while a still flies. Neither its arrival nor the
    // click on b in the old scene may count for the new player.
    saveFolder = "another";
    games().reload();
    wait(2.5);
    EXPECT_EQ(task().getFound(), 0);
    clickThing("b");
    wait(2.5);
    show("Elsewhere");
    navigation.setLayout("HOG");
    frame();
    EXPECT_EQ(task().getFound(), 0);
    EXPECT_EQ(textOf("value"), "0/2");
}

TEST_F(HOGScreen, picturesOfASceneLieInThePictureFolder)
{
    // A path starts from the folder of the visual file, or from the top if it begins with a slash,
    // and gets ".png" when it has no ending. "hog/attic" is two folders deep, so a third step up
    // would leave the picture folder and gives an empty text.
    const struct
    {
        const char *path, *picture;
    } cases[] = {
        {"key", "hog/attic/key.png"},      {"./wall.jpg", "hog/attic/wall.jpg"},
        {"/common/sky", "common/sky.png"}, {"../sky", "hog/sky.png"},
        {"../../../secret", ""},           {"", ""},
    };
    for (const auto& [path, picture] : cases)
        EXPECT_EQ(resolveLayerImagePath("hog/attic/visual.xml", path), picture) << path;
}

TEST_F(HOGScreen, boardsPlaceTheirItems)
{
    // The numbers in lines say how many items each line holds. Of 12 items with room for 8, two
    // lines take 4 each; an odd one goes to the first line, so 5 become 3 and 2.
    const struct
    {
        HOGItemPlacing placing;
        std::vector<int> lines;
    } cases[] = {
        {placeInTwoLines(1, 8), {1, 0}},  {placeInTwoLines(5, 8), {3, 2}}, {placeInTwoLines(12, 8), {4, 4}},
        {placeInTwoLines(12, 6), {3, 3}}, {placeInRow(9, 7), {7}},         {placeInRow(3, 7), {3}},
        {placeInColumn(3), {1, 1, 1}},
    };
    for (const auto& [placing, lines] : cases)
    {
        // Cells count on from line to line, and their places are columns and lines, not pixels:
        // with lines of 3 and 2, cell 3 is at (0, 1).
        int cell = 0;
        for (int line = 0; line < static_cast<int>(lines.size()); ++line)
            for (int column = 0; column < lines[line]; ++column)
                EXPECT_EQ(placing.cell(cell++), (ofPoint{float(column), float(line), 0}));
        EXPECT_EQ(placing.count(), cell);
    }
}

TEST_F(HOGScreen, flightsSweepThroughTheRestOfTheScreen)
{
    const ofPoint topLeft = {100, 100, 0}, topRight = {900, 100, 0}, bottomRight = {900, 700, 0};
    // These are the centres of the screen's quarters, 1024 / 4 = 256 and 768 / 4 = 192 from its
    // edges.
    const ofPoint quarters[] = {{256, 192, 0}, {768, 192, 0}, {256, 576, 0}, {768, 576, 0}};
    const auto way = [](const ofPoint& from, const ofPoint& to) {
        return HOGItemSplineMover::buildPath(from, to, {0, 0, 1024, 768});
    };
    // A path passes the centres of those quarters that hold neither of its ends: two between
    // opposite corners, three when it ends in the quarter where it began.
    EXPECT_THAT(way(topLeft, bottomRight), ElementsAre(topLeft, quarters[1], quarters[2], bottomRight));
    EXPECT_THAT(way(bottomRight, topLeft), ElementsAre(bottomRight, quarters[2], quarters[1], topLeft));
    EXPECT_THAT(way(bottomRight, bottomRight),
                ElementsAre(bottomRight, quarters[2], quarters[1], quarters[0], bottomRight));
    EXPECT_THAT(way(topRight, topRight), ElementsAre(topRight, quarters[0], quarters[2], quarters[3], topRight));
}

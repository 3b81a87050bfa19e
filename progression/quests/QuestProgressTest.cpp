/*
 * Runs the progress pictures against a small quest and looks at what the player would see. begin()
 * writes and starts the quest, load() builds a picture from XML given by the test, find() opens
 * elements, and see() lets the picture appear and lists its visible widgets. A picture reads the
 * running game when it appears, so begin() comes first, and each look after a find needs a new
 * willAppear(). Where visibility says too little, the tests compare positions or angles instead.
 */
#include "progression/quests/QuestProgress.h"

#include "game/GameFixture.h"
#include "ui/RegisterUi.h"
#include "ui/WidgetXml.h"
#include "ui/widgets/JButton.h"

#include <gtest/gtest.h>

// A quest of four finds besides what a picture asks for by name.
struct QuestProgressTest : testing::Test, GameFixture
{
    QuestProgressTest()
    {
        registerUiTypes();
        write("quorvane.xml", "<Game><Package name='quest' file='quest.xml' unlocked='1'/></Game>");
    }

    void begin(const std::string& elements)
    {
        // The game belongs to the flow and is only borrowed here. find() uses the pointer without
        // a check, so a test has to call begin() before it.
        writeEpisode("quest", "<GameType>quest</GameType>", elements, "");
        start().setCurrentGame("quest");
        game = flow->getCurrentGame();
    }
    void find(std::initializer_list<const char*> names)
    {
        for (const char* name : names)
            game->openElement(name);
    }
    template <class Picture> void load(const std::string& content)
    {
        device.files[getAspectPath("picture.xml")] = "<Layout>" + content + "</Layout>";
        // Every picture is stored under the same file name, so a document parsed earlier has to be
        // forgotten before the new text is read.
        clearXmlDocumentCache();
        picture = std::make_unique<Picture>();
        picture->loadXmlFile("picture.xml");
    }
    std::string see()    // the visible ones of all that have a name
    {
        picture->willAppear();
        return see(*picture);
    }
    // Goes down the tree and puts a parent before its children. A hidden widget ends its branch,
    // so children that are visible in themselves don't count under it; an unnamed one adds no
    // name, but its children are still listed. Each name is followed by a space, which is why the
    // expected texts end in one.
    std::string see(Widget& parent)
    {
        std::string names;
        for (Widget* child : parent.getChildren())
            if (child->isVisible())
                names += (child->getName().empty() ? "" : child->getName() + " ") + see(*child);
        return names;
    }

    const std::string four = "<Element group='a'>A</Element><Element group='a'>B</Element>"
                             "<Element group='a'>C</Element><Element group='a'>D</Element>";
    Game* game = nullptr;
    std::unique_ptr<QuestProgress> picture;
};

static std::string widgets(std::initializer_list<const char*> names)
{
    std::string xml;
    for (const char* name : names)
        xml += "<Widget name='" + std::string(name) + "'/>";
    return xml;
}

TEST_F(QuestProgressTest, aListIsCrossedOutFromItsFirstLineToItsLast)
{
    begin(four);
    load<LayoutPrincessProgress>(widgets({"objectives", "complete", "cross_00_1", "cross_00_2", "cross_01_1",
                                          "cross_01_2", "cross_02_1", "cross_02_2"}));
    // With nothing found, the first of the three lines is already crossed out. Three finds of four
    // cross out the second as well, and the last line waits for the fourth.
    EXPECT_EQ(see(), "objectives cross_00_2 cross_01_1 cross_02_1 ");
    find({"A", "B", "C"});
    EXPECT_EQ(see(), "objectives cross_00_2 cross_01_2 cross_02_1 ");
    // Three finds of four are 75 percent, kept as text.
    EXPECT_EQ(getPropertyOr(game, "last_viewed_progress", ""), "75") << "for the badge on the way here";
    find({"D"});
    game->setCompleted(true);
    EXPECT_EQ(see(), "complete cross_00_2 cross_01_2 cross_02_2 ");
}

TEST_F(QuestProgressTest, theWayOnStandsWhereTheWayBackIntoTheQuestWas)
{
    begin(four);
    load<LayoutPrincessProgress>(
        "<Widget width='300' height='60'><Widget name='next' width='120' height='60' anchor='E'/>"
        "<Widget name='play' width='100' height='60' anchor='E'/></Widget>");
    const auto getPlace = [&](const char* name)
    {
        picture->willAppear();
        picture->update(0);
        return picture->findChild(name, true)->getPosition();
    };
    // Both buttons are set against the right edge of a panel 300 wide: 300 - 100 = 200 for "play",
    // 300 - 120 = 180 for "next". A change of width therefore moves the left edge only.
    EXPECT_EQ(getPlace("play"), ofPoint(200, 0));
    game->setCompleted(true);
    EXPECT_EQ(getPlace("next"), ofPoint(180, 0));
}

TEST_F(QuestProgressTest, aJourneyShowsOneMarkAndThenOneEnding)
{
    begin(four);
    load<LayoutSurvivorProgress>("<Widget name='progress'>" + widgets({"pos_00", "pos_01", "pos_02"}) + "</Widget>" +
                                 widgets({"complete_success", "complete_killed", "complete_torture"}));
    // No find gives the first mark and three of four only the second; "pos_02" is not reached
    // before the ending takes over.
    EXPECT_EQ(see(), "progress pos_00 ");
    find({"A", "B", "C"});
    EXPECT_EQ(see(), "progress pos_01 ");
    // This test never calls setCompleted(): after the last find the ending shows and "progress" is
    // gone. Which ending it is depends on the remembered element.
    find({"D"});
    EXPECT_EQ(see(), "complete_success ");
    game->rememberedElement = "Death";
    EXPECT_EQ(see(), "complete_killed ");
}

TEST_F(QuestProgressTest, aNeedleTremblesOnlyOnItsWay)
{
    begin(four);
    load<LayoutDuelProgress>("<Image name='arrow' width='10' height='100'/>");
    // Gives the angle right after appearing, and whether 100 ms of update changed it. The angle is
    // read before the update, as a tremble would spoil the exact comparison.
    const auto getAngles = [&]
    {
        picture->willAppear();
        const auto& arrow = picture->findChild("arrow")->transform;
        const float angle = arrow.getRotation();
        picture->update(100);
        return std::pair(angle, arrow.getRotation() != angle);
    };
    // The needle goes through 45 degrees in all: 337.5 is 22.5 short of a full turn, two finds of
    // four bring it to 0, and four to 22.5. At both ends it has to keep still.
    EXPECT_EQ(getAngles(), std::pair(337.5f, false));
    find({"A", "B"});
    EXPECT_EQ(getAngles(), std::pair(0.0f, true));
    find({"C", "D"});
    EXPECT_EQ(getAngles(), std::pair(22.5f, false));
}

TEST_F(QuestProgressTest, aPageIsFullWithAllOfItsDecade)
{
    begin("<Element group='1900s'>Teddy</Element><Element group='1900s'>Aeroplane</Element>");
    load<Layout20thProgress>("<Widget name='progress'><Button name='pos_00'><Widget name='photos'/></Button>"
                             "<Button name='pos_01'><Widget name='photos'/></Button></Widget>");
    // Both pages have a child called "photos", so the page is looked up first and the child within
    // it.
    const auto isFull = [&](const char* page)
    {
        picture->willAppear();
        return picture->findChild(page, true)->findChild("photos")->isVisible();
    };
    find({"Teddy"});
    EXPECT_FALSE(isFull("pos_00"));
    EXPECT_TRUE(isFull("pos_01"));    // nothing is missing on a page without finds
    find({"Aeroplane"});
    EXPECT_TRUE(isFull("pos_00"));
}

TEST_F(QuestProgressTest, theRobotWantsAllOfHisBottlesAndIsAwayInChildrensMode)
{
    std::string elements = "<Element group='a'>Gold present</Element>";
    // The bottles are marked as adult and the gold present isn't, so the filter at the end of the
    // test concerns the robot alone.
    for (const char* bottle : {"Rum", "Absinthe", "Beer", "Tequila", "Vodka"})
        elements += "<Element group='a' adult='1'>" + std::string(bottle) + " present</Element>";
    begin(elements);
    load<LayoutSantaProgress>(widgets({"dragon_01", "dragon_02"}) + "<Widget name='robot'>" +
                              widgets({"robot_01", "robot_02"}) + "</Widget>");
    find({"Gold present", "Rum present", "Absinthe present", "Beer present", "Tequila present"});
    // Four bottles of five are not enough for "robot_02".
    EXPECT_EQ(see(), "dragon_02 robot robot_01 ");
    find({"Vodka present"});
    EXPECT_EQ(see(), "dragon_02 robot robot_02 ");
    game->setAdultFilter(true);
    // The filter hides the parent "robot", so see() doesn't reach the marks below it either.
    EXPECT_EQ(see(), "dragon_02 ");
}

TEST_F(QuestProgressTest, twoFiguresRiseByAStepForEachDeed)
{
    begin(four);
    // The height is the start less the steps: 450 - 3 * 80 = 210 for the angel and 450 - 1 * 80 =
    // 370 for the demon. Each keeps its own x. The steps come from the texts, as nothing has been
    // found in this quest.
    load<LayoutQADProgress>("<Widget name='start_point' y='450'/><Text name='count_text' text='80'/>"
                            "<Text name='number_1' text='3/5'/><Text name='number_2' text='1/5'/>"
                            "<Image name='angel' x='400' width='10' height='10'/>"
                            "<Image name='demon' x='700' width='10' height='10'/>");
    for (int visit = 0; visit < 2; ++visit)    // it hovers, and yet comes back to its place
    {
        picture->willAppear();
        EXPECT_EQ(picture->findChild("angel")->getPosition(), ofPoint(400, 210));
        EXPECT_EQ(picture->findChild("demon")->getPosition(), ofPoint(700, 370));
        // Moves the angel off its place, so the second visit fails if the picture starts from
        // where the last one left it.
        picture->update(2000);
        EXPECT_NE(picture->findChild("angel")->getPosition(), ofPoint(400, 210));
    }
}

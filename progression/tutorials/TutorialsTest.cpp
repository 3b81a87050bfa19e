/*
 * Plays tutorials on a fake screen and checks the arrows, messages and saved progress that come of
 * it. The fixture builds a screen with two buttons, make creates a tutorial by its registered
 * name, and happens feeds it events. The later tests leave these helpers aside and drive the
 * popup, the light tutorial and the manager directly.
 */
#include "core/Xml.h"
#include "game/state/GameFlow.h"
#include "game/state/Light.h"
#include "goods/CommodityManager.h"
#include "goods/RegisterGoods.h"
#include "progression/RegisterProgression.h"
#include "progression/tutorials/GlowTutorial.h"
#include "progression/tutorials/TurorialMng.h"
#include "progression/tutorials/TutorialArrow.h"
#include "progression/tutorials/TutorialCondition.h"
#include "ui/FakeScreens.h"

#include <gmock/gmock.h>

using testing::ElementsAre;
using testing::IsEmpty;

// A screen with the buttons that tutorials point at.
struct Tutorials : testing::Test, FakeScreens
{
    Tutorials()
    {
        registerProgressionTypes();
        screen = show("Groups", R"(<Layout>
            <Widget name="toolbar"><Widget name="hint" x="1000" y="700" width="140" height="60"/></Widget>
            <Widget name="search_button_left" x="400" y="700" width="60" height="60"/></Layout>)");
        // The arrows are looked up by direction, so the directions used below need a file here:
        // the hint takes down_left, the search takes down.
        for (const char* direction : {"down", "down_left", "left", "right"})
            write(std::string("tutorial/tutorial_arrow_") + direction + ".xml", "<TutorialArrow/>");
        frame();
    }

    void make(const std::string& className)
    {
        // Types are created by name, which works only after registerProgressionTypes has run in
        // the constructor. A second call replaces the earlier tutorial.
        tutorial = createObject<TutorialCondition>(className);
        tutorial->check();
    }
    void happens(const char* event, int times = 1)
    {
        // Each event gets a check and a frame of its own, so three misses are three rounds and not
        // one.
        for (int i = 0; i < times; ++i)
        {
            sendEvent(event);
            tutorial->check();
            frame();
        }
    }
    // Looks for the arrow at any depth, since the hint arrow is a child of its button. An arrow
    // that is there but invisible would count as shown.
    bool isArrowShown(const std::string& id) const { return screen->findChild(id, true) != nullptr; }

    Layout* screen;
    GameFlow flow;
    CommodityManager goods;
    std::unique_ptr<TutorialCondition> tutorial;
};

// The waits are 3, 5 and 10 misses. The first two misses are wiped out by a hit, so the arrow
// comes with the third one after it.
TEST_F(Tutorials, hintsArePointedAtAfterMoreAndMoreMissesInARow)
{
    make("tutorial_show_hint");
    const char *miss = "event_element_reaction_failed", *hit = "event_element_reaction";
    const std::string arrow = "tutorial_arrow_hint";

    happens(miss, 2);
    happens(hit);
    happens(miss, 2);
    EXPECT_FALSE(isArrowShown(arrow));
    happens(miss);
    EXPECT_TRUE(isArrowShown(arrow));
    happens("event_open_hint_dialog");
    EXPECT_FALSE(isArrowShown(arrow));

    happens(miss, 4);
    EXPECT_FALSE(isArrowShown(arrow));
    happens(miss);
    EXPECT_TRUE(isArrowShown(arrow));

    // The next day the player may go on trying for as long as before.
    TiXmlElement saved("Condition");
    // Two arrows have been shown, so the saved index is 2 and the new tutorial waits for ten
    // misses. The count of misses is not saved and begins at zero.
    tutorial->saveState(&saved);
    make("tutorial_show_hint");
    tutorial->loadState(&saved);
    happens("event_widget_did_change");
    happens(miss, 9);
    EXPECT_FALSE(isArrowShown(arrow));
    happens(miss);
    EXPECT_TRUE(isArrowShown(arrow));

    // There are four waits, so 7 is out of range and loading falls back to the first one: three
    // misses are enough again.
    saved.SetAttribute("index_amount", "7");
    tutorial->loadState(&saved);
    // Neither a hit nor a miss. It comes first because misses count only in Waiting, not while the
    // arrow is up.
    happens("event_widget_did_change");
    happens(miss, 3);
    EXPECT_TRUE(isArrowShown(arrow));
}

// Nine groups, an element and nine groups leave the count at nine; the tenth brings the arrow. The
// tutorial is done only with the event after that, which also takes the arrow away.
TEST_F(Tutorials, theSearchIsPointedAtOnceWhenThePlayerOnlyBrowses)
{
    make("tutorial_show_search");
    const char* browse = "event_group_layout_changed";
    const std::string arrow = "tutorial_arrow_search";
    happens(browse, 9);
    happens("event_element_selected");
    happens(browse, 9);
    EXPECT_FALSE(isArrowShown(arrow));
    happens(browse);
    EXPECT_TRUE(isArrowShown(arrow));
    EXPECT_FALSE(tutorial->areActionsDone());
    happens(browse);
    EXPECT_FALSE(isArrowShown(arrow));
    EXPECT_TRUE(tutorial->areActionsDone());
}

TEST_F(Tutorials, aUsedUpHintIsExplainedOnce)
{
    registerGoods();
    device.files[getDataPath("goods.xml")] = "<Commodities><Commodity name='hint1'/></Commodities>";
    goods.load(getDataPath("goods.xml"));
    ASSERT_TRUE(goods.getCommodity("hint1"));
    make("tutorial_hint_dialog");

    Commodity& hint = *goods.getCommodity("hint1");
    hint.add(1, false);
    happens("event_open_hint_dialog");
    EXPECT_THAT(messages, IsEmpty());
    // Spending the whole amount leaves none, whatever the player began with. Only then does
    // opening the dialog bring the message, and the second opening adds no other.
    hint.spend(hint.getAmount());
    happens("event_open_hint_dialog", 2);
    EXPECT_THAT(messages, ElementsAre("MESSAGEBOX_TUTORIAL_HINT_DIALOG_PAID"));
}

TEST_F(Tutorials, arrowsStandBesideTheirTargetsAndObeyThem)
{
    TutorialPopup popup;
    Widget* const target = screen->findChild("search_button_left");
    const auto place = [&]
    {
        popup.showArrowAtWidget("arrow", "", TutorialDirection::Left, target);
        Widget* arrow = screen->findChild("arrow");
        // A missing arrow and an invisible one both give the zero point, so hidden can be compared
        // with ofPoint().
        return arrow && arrow->isVisible() ? arrow->getPosition() : ofPoint();
    };
    // The target begins at 400 and is 60 wide, so its middle is 430. An arrow that points left
    // stands to the right of it, at about 457.
    EXPECT_NEAR(place().x, 430 + 60 / 2.2, 3);    // it swings from side to side
    EXPECT_EQ(place().y, 730);

    target->set("tut_offset", "10,-5");
    // Without the offset the arrow stood at 730, the middle of the target (700 + 30).
    EXPECT_EQ(place().y, 720);
    // The value is "0" and the arrow is hidden all the same.
    target->set("tut_no_show", "0");
    EXPECT_EQ(place(), ofPoint());
}

TEST_F(Tutorials, freshLightIsPointedAtOnceInTheShop)
{
    struct : FakeDevice
    {
        int getGameType() const override { return F2pGame; }
    } lightDevice;
    // The arrow files were written to the fixture's device, so this one needs a copy of them.
    lightDevice.files = device.files;
    Widget* const light = screen->adopt(std::make_unique<Widget>("light" + std::to_string(getLightType())));
    light->setRect({500, 300, 200, 200});
    addGlowTutorialTwoAHalf(*screen);

    const auto isShownOnArrival = [&]
    {
        screen->didAppear();
        const bool isShown = isArrowShown("arrow_goal");
        screen->didDisappear();
        frame();
        return isShown;
    };
    // The arrow stays away until glow_end_count is 1, then comes on one arrival, goes with the
    // screen and does not come back.
    EXPECT_FALSE(isShownOnArrival());
    config.setInt("glow_end_count", 1);
    EXPECT_TRUE(isShownOnArrival());
    EXPECT_FALSE(isArrowShown("arrow_goal"));
    EXPECT_FALSE(isShownOnArrival());
}

namespace
{
// Notes its starts and stops in a diary that it only borrows, so the diary has to outlive the
// tutorials. The test declares it before the manager for that reason.
struct Guide : ATutorial
{
    Guide(const std::string& name, const std::string& layout, std::vector<std::string>& diary)
        : ATutorial(name, layout), diary(diary)
    {
    }
    void start() override { diary.push_back(getName() + " starts"); }
    void stop() override { diary.push_back(getName() + " stops"); }

    std::vector<std::string>& diary;
};
}

TEST_F(Tutorials, runOnTheirScreensUntilThePlayerIsThroughWithThem)
{
    std::vector<std::string> diary;
    TurorialMng tutorials;
    tutorials.addTutorial(std::make_unique<Guide>("a", "Planet", diary));
    tutorials.addTutorial(std::make_unique<Guide>("b", "Planet", diary));
    tutorials.addTutorial(std::make_unique<Guide>("nowhere", "", diary));

    tutorials.checkTutorials("Planet");
    tutorials.checkTutorials("Planet");
    // The second check on the same screen starts nothing anew, and the tutorial without a screen
    // name does not run.
    EXPECT_EQ(tutorials.getRunningCount(), 2);
    tutorials.findTutorial("a")->complete = true;
    tutorials.checkTutorials("Groups");
    EXPECT_EQ(tutorials.getRunningCount(), 0);
    tutorials.save();
    tutorials.checkTutorials("Planet");
    // Both stop when the screen changes, but "a" is complete by then, so only "b" starts on the
    // way back.
    EXPECT_THAT(diary, ElementsAre("a starts", "b starts", "a stops", "b stops", "b starts"));

    // Another player comes, then the first one again.
    const std::string first = saveFolder;
    saveFolder = "other";
    tutorials.reload();
    EXPECT_FALSE(tutorials.findTutorial("a")->complete);
    saveFolder = first;
    tutorials.reload();
    EXPECT_TRUE(tutorials.findTutorial("a")->complete);
    EXPECT_FALSE(tutorials.findTutorial("b")->complete);

    // An older version, which has none of them, leaves them in the save.
    tutorials.clear();
    // Loaded and saved while no tutorial is known; the completion of "a" has to come through this
    // and be found by the next load.
    tutorials.load();
    tutorials.save();
    tutorials.addTutorial(std::make_unique<Guide>("a", "Planet", diary));
    tutorials.load();
    EXPECT_TRUE(tutorials.findTutorial("a")->complete);
}

/*
 * Tests the status bar widgets from the outside. The tests load a small inline layout or one of
 * the interface files, drive it with events, commands, clicks or config values, and read back
 * labels, panes and positions. update() moves the time on, so the blink tests choose its
 * milliseconds to meet a known colour.
 */
#include "goods/CommodityFrame.h"
#include "playfield/PlayfieldFixture.h"
#include "playfield/statusbar/StatusBarControl.h"
#include "ui/widgets/JButton.h"
#include "ui/widgets/Label.h"
#include "ui/widgets/PaneControllerWidget.h"
#include "ui/widgets/ProgressBarWidget.h"

#include <gmock/gmock.h>

class StatusBar : public PlayfieldFixture
{
protected:
    // Gives the text with its colour markup, which the blink tests compare. The label must exist
    // in the loaded layout.
    std::string getText(const std::string& label) { return find<Label>(label)->getText(); }
};

// Follows one blink from red back to the label's own green. At 250 ms the two are mixed half and
// half: 255 / 2 is cut to 127, which is 7f in both channels, hence ff7f7f00.
TEST_F(StatusBar, countersBlinkInTheirOwnColourWhenTheyChange)
{
    load(
        R"(<Widget><StatusBarElements alias="COUNTER"><Text name="value" color="FF00FF00"/></StatusBarElements></Widget>)");
    update(500, 4);    // all counters blink together, and one elsewhere may have begun
    // The total is asked from the flow, so only the opened elements, 4 and then 5, are fixed
    // numbers here.
    const std::string all = "/" + std::to_string(flow->countOpenedElements().available);
    EXPECT_EQ(getText("value"), "{{color=ff00ff00}}4{{/color}}" + all);

    flow->getCurrentGame()->openElement("Lava");
    sendEvent("event_update_statusbar");
    // The counter writes its text before it starts the blink, so red appears only with the next
    // update. Passing 0 ms keeps the blink at its first colour.
    update(0);
    EXPECT_EQ(getText("value"), "{{color=ffff0000}}5{{/color}}" + all);
    update(250);
    EXPECT_EQ(getText("value"), "{{color=ff7f7f00}}5{{/color}}" + all);
    update(500, 3);
    EXPECT_EQ(getText("value"), "{{color=ff00ff00}}5{{/color}}" + all);
}

// The counter itself doesn't listen to "event_element_discovered". The test passes only if
// "event_update_statusbar" follows from it.
TEST_F(StatusBar, aFindMakesTheCountersBlink)
{
    load(R"(<Widget><StatusBarElements xml="interface/status_bar/elements.xml"/></Widget>)");
    const std::string red = "{{color=ffff0000}}";
    EXPECT_THAT(getText("value"), testing::Not(testing::HasSubstr(red)));
    sendEvent("event_element_discovered");
    update(0, 2);
    EXPECT_THAT(getText("value"), testing::StartsWith(red));
}

TEST_F(StatusBar, framesTellHowLongTheyLastAndLeaveNoGapOnceTheyAreGone)
{
    const std::vector<std::string> goods = {"dotted", "gray", "disable_repetitions"};
    for (const std::string& name : goods)
        commodities.getCommodity(name)->add(1, false);
    load(R"(<Widget><StatusBarItem xml="interface/status_bar/goods.xml"/></Widget>)");
    update(16, 2);
    Widget* dotted = find<Widget>("dotted");
    EXPECT_FALSE(dotted->findChildOf<Label>("time")->getText().empty());

    // The position while all three items are shown. Once the other two are spent, "dotted" must
    // have moved by 72 + 44 = 116 in all, or a gap was left.
    const float before = dotted->getGlobalTransform().transformPoint({}).x;
    for (const char* name : {"gray", "disable_repetitions"})
        commodities.getCommodity(name)->spend(1);
    update(16, 2);
    EXPECT_EQ(dotted->getGlobalTransform().transformPoint({}).x, before + 72 + 44);
}

// The click only asks; the left button of the message box confirms. End times are in seconds, so a
// day adds 24 * 3600 = 86400, counted from the old end and not from the present time.
TEST_F(StatusBar, aPressOnFramesBuysAnotherDay)
{
    auto& frames = dynamic_cast<CommodityFrame&>(*commodities.getCommodity("dotted"));
    frames.add(1, false);
    commodities.getCommodity("mana")->add(1000, false);
    load(R"(<Widget><StatusBarItem xml="interface/status_bar/goods.xml"/></Widget>)");
    const uint32_t end = frames.getEndTime();
    find<Widget>("dotted")->findChildOf<JButton>("renew")->click();
    box.answer(JMessageBox::LeftButton);
    EXPECT_EQ(frames.getEndTime(), end + 24 * 3600);
}

TEST_F(StatusBar, aPaneClosesWithTheLastOfThoseWhoAskedForIt)
{
    load(R"(<Widget><StatusBarControl handler="bar"><PaneController name="controller">
        <Widget name="usual"/><Widget name="map"/><Widget name="help"/>
        <Widget name="search"><Properties><Property key="toggle">1</Property></Properties></Widget>
        </PaneController></StatusBarControl></Widget>)");
    update(16);
    // Each row holds a request and the pane expected after it. The rows build on one another,
    // because the control keeps its count between them. "help" after two requests for "map" starts
    // again at 1, so one "back" returns to "map" and the next leaves it, although it was asked for
    // twice.
    const struct
    {
        const char* wish;
        const char* shown;
    } steps[] = {
        {"map", "map"},   {"map", "map"},  {"back", "map"},   {"back", "usual"},    {"map", "map"},      {"map", "map"},
        {"help", "help"}, {"back", "map"}, {"back", "usual"}, {"search", "search"}, {"search", "usual"},
    };
    for (const auto& [wish, shown] : steps)
    {
        // The command counts as handled even when the pane stays as it is.
        EXPECT_TRUE(dispatchCommand(Command("change", {wish}, "bar")));
        update(16);
        EXPECT_EQ(find<PaneControllerWidget>("controller")->getCurrentPane(), shown) << "after " << wish;
    }
}

// Where reactions need light
class LightStatusBar : public StatusBar
{
protected:
    // The order matters: the power is set before the display starts, and the display starts before
    // the layout loads, because the widget reads its level on appearing. The tests expect the
    // gauge at that power without any update.
    void loadWith(int power, const std::string& layout)
    {
        config.setInt("initgame_params_light_power", power);
        flow->lightDisplay.start();
        load(layout);
    }

    // Built from the fixture's `device` and overrides only the game type. As a member it lasts as
    // long as the test.
    struct LightDevice : GameFiles
    {
        using GameFiles::GameFiles;
        int getGameType() const override { return F2pGame; }
    } lightDevice{device};
};

// The gauge moves smoothly, so the number of reactions must not lag behind a whole one.
TEST_F(LightStatusBar, theGaugeTellsForHowManyReactionsThereIsLight)
{
    // A power of 29 is 2.9 reactions and must show 2, because its fraction is below the 0.95 from
    // which the widget rounds up.
    const struct
    {
        int power;
        const char* text;
    } cases[] = {{100, "10/10"}, {30, "3/10"}, {29, "2/10"}, {5, "0/10"}, {0, "0/10"}};
    for (const auto& [power, text] : cases)
    {
        loadWith(power, R"(<Widget><StatusBarPentagram><ProgressBarWidget name="pentagram_progress"/>
            <Text name="pentagram_stat"/></StatusBarPentagram></Widget>)");
        EXPECT_EQ(getText("pentagram_stat"), text) << power;
        EXPECT_FLOAT_EQ(find<ProgressBarWidget>("pentagram_progress")->getValue(), power / 100.0f);
    }
}

TEST_F(LightStatusBar, theLongestWaitForLightFitsIntoItsPlace)
{
    // Starts the timer one second in the past, so that the remaining time contains a 59.
    config.setInt("light_timer", static_cast<uint32_t>(now - 1));
    // The words around the time differ by language, so the width is checked for each.
    for (const char* language : {"EN", "DE"})
    {
        texts.setLanguage(language);
        loadWith(90, R"(<Widget><Widget xml="interface/status_bar/light.xml"/></Widget>)");
        const Label* wait = find<Label>("pentagram_more");
        EXPECT_THAT(wait->getText(), testing::HasSubstr("59")) << "minutes and seconds";
        int width = 0;
        fitMarkupText(wait->getText(), wait->getFont(), 1000, 0, &width);
        EXPECT_LE(width, wait->getRect().width) << wait->getText();
    }
}

TEST_F(StatusBar, aPuzzleNamesItsGoal)
{
    // Has to be set before loading, since the widget reads its goal only when it appears.
    flow->setCurrentGame("puzzle_1");
    load(R"(<Widget><StatusBarGoal icon_height="50"><Image name="icon"/><Text name="text"/></StatusBarGoal></Widget>)");
    EXPECT_EQ(getText("text"),
              "Wanted: " + texts.getString(flow->getCurrentGame()->getEpisode()->get("targetElement")));
    EXPECT_EQ(find<JImage>("icon")->getRect().height, 50);
}

/*
 * Drives a pane controller through a test screen and checks which panes are its children after
 * each step. The fixture loads three panes, of which "log" has the toggle property, and counts the
 * delegate's calls. The tests cover the ways to ask for a switch, the state during and after a
 * transition, and the size the controller takes from its panes.
 */
#include "ui/widgets/PaneControllerWidget.h"

#include "core/JEvent.h"
#include "core/TestEar.h"
#include "ui/TestScreen.h"

namespace
{

class Panes : public TestScreen, public PaneControllerWidgetDelegate
{
protected:
    void SetUp() override
    {
        load(R"(<Widget><PaneController name="panes" handler="side" events="event_test">
            <Widget name="first" width="50" height="50"/><Widget name="second" width="80" height="60"/>
            <Widget name="log" width="10" height="10"><Properties><Property key="toggle">1</Property></Properties></Widget>
            </PaneController></Widget>)");
        panes = find<PaneControllerWidget>("panes");
        update(16);
    }
    void onPaneChanged() override { ++changes; }

    // Names the present children, each followed by a space, so two panes in the middle of a
    // transition read "first second ".
    std::string shown() const
    {
        std::string names;
        for (const Widget* child : panes->getChildren())
            names += child->getName() + " ";
        return names;
    }

    PaneControllerWidget* panes = nullptr;
    int changes = 0;
};

}

TEST_F(Panes, areSwitchedByCallsCommandsAndEvents)
{
    EXPECT_EQ(shown(), "first ");
    // Set after the first pane has opened, so that opening is not counted in changes.
    panes->delegate = this;
    const std::vector<std::string> words = {"first"};
    const struct
    {
        const char* what;
        std::function<void()> act;
        // The cases build on each other: each starts from the pane that the one before it left
        // open, and "back" needs the history they made.
        const char* pane;
    } cases[] = {
        {"call", [&] { panes->switchPane("second"); }, "second "},
        {"command", [] { dispatchCommand(Command("change", {"log"}, "side")); }, "log "},
        {"again, with toggle", [&] { panes->switchPane("log"); }, "second "},
        {"again, without", [&] { panes->switchPane("second"); }, "second "},
        {"words", [&] { sendEvent("event_test", nullptr, &words); }, "first "},
        {"page", [] { sendJsonEvent("event_test", nullptr, R"({"page": "second"})"); }, "second "},
        {"nothing", [] { sendEvent("event_test"); }, "second "},
        {"unknown", [&] { panes->switchPane("nobody"); }, "second "},
        {"back", [&] { panes->switchPane("back"); }, "first "},
    };
    for (const auto& [what, act, pane] : cases)
    {
        act();
        update(16, 2);
        EXPECT_EQ(shown(), pane) << what;
    }
    // Calls, command, toggle, words, page and back each change the pane once. The repeated
    // "second", the event without data and the unknown name add nothing.
    EXPECT_EQ(changes, 6);
    EXPECT_EQ(panes->getRect(), (ofRectangle{0, 0, 80, 60})) << "room for both panes of a change";
    EXPECT_FALSE(dispatchCommand(Command("change", {}, "side")));

    // There is no pane called "hints", so currentPane stays as it was and the event is sent.
    Ear ear({"event_open_hint_dialog"});
    panes->switchPane("hints");
    EXPECT_EQ(ear.heard.size(), 1u);
}

TEST_F(Panes, refusePressesDuringATransitionAndComeBackAsTheyWere)
{
    panes->switchPane("second", "crossfade");
    update(16, 3);
    EXPECT_EQ(shown(), "first second ");
    EXPECT_TRUE(panes->isSwitching());
    // Asked for in the middle of the crossfade, so it is dropped and not kept for later: the end
    // state is "second", not "log".
    panes->switchPane("log");
    update(50, 20);
    EXPECT_EQ(shown(), "second ");
    EXPECT_FALSE(panes->isSwitching());

    root->willDisappear();
    root->didDisappear();
    // Off screen all three are children again, and the handler name no longer answers to commands.
    EXPECT_EQ(panes->getChildren().size(), 3u);
    EXPECT_FALSE(dispatchCommand(Command("change", {"log"}, "side")));
    root->willAppear();
    update(16);
    // The controller still knows its current name, so willAppear does not go back to the initial
    // pane.
    EXPECT_EQ(shown(), "second ");
}

TEST_F(Panes, takeTheSizeOfWhatTheyShowButTheScreenKeepsItsOwn)
{
    const Layout* screen = show("Status", R"(<Layout><PaneController name="status" anchor="CH">
        <Widget name="short" width="50" height="50"/><Widget name="long" width="1500" height="50"/></PaneController></Layout>)");
    auto* status = getCurrentLayout()->findChildOf<PaneControllerWidget>("status");
    frames(2);
    status->switchPane("long");
    frames(2);
    EXPECT_EQ(status->getRect().width, 1500);
    // (1366 - 1500) / 2 is -67: the wide pane sticks out equally on both sides.
    EXPECT_EQ(status->getRect().x, (1366 - 1500) / 2) << "still in the middle";
    EXPECT_EQ(screen->getRect(), (ofRectangle{0, 0, 1366, 768}));
}

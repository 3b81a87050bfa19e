/*
 * Checks the arrangement of groups by itself, then plays the upright playfield with pointer,
 * commands and events on a screen of 768 by 1024. The fixture opens the layout and lets the
 * overview come in, and its helpers send touches and let frames go by. A step between states takes
 * 200 ms and the state changes only at its end, so the tests let time pass before they look.
 * Leaving for another screen is played by closing the layout and letting it appear again. What the
 * playfield tells other screens is read from the message queue and the recorded commands.
 */
#include "playfield/portrait/LayoutGroups.h"

#include "core/Random.h"
#include "game/ReactionMessage.h"
#include "game/widgets/ElementImage.h"
#include "playfield/PlayfieldFixture.h"
#include "playfield/reaction/LayoutReactionResultPortrait.h"
#include "progression/hints/AdHintListener.h"

#include <cmath>
#include <gmock/gmock.h>
#include <utility>

using testing::IsEmpty;

TEST(GroupArranger, placesGroupsInColumnsOfTheFieldThatGetSmallerWithTheirNumber)
{
    GroupArranger arranger;
    arranger.field = {0, 0, 1000, 1000};
    arranger.groupSize = {100, 100};
    // A group is 100 wide, so a cell of 70 shows it at 0.7 of its size. Beside an open group there
    // is less room, hence fewer columns from nine groups on.
    const struct
    {
        int count, columns, cell, besideColumns;
    } cases[] = {{1, 1, 70, 1}, {4, 1, 70, 1}, {9, 3, 60, 2}, {16, 4, 60, 3}, {24, 4, 50, 3}};
    for (const auto& [count, columns, cell, besideColumns] : cases)
    {
        arranger.groups.clear();
        // Names run from "a" to at most "x", so the map holds each group once and "a" is there in
        // every case.
        for (int i = 0; i < count; ++i)
            arranger.groups.push_back(std::string(1, 'a' + i));
        const auto countColumns = [](const GroupScene::Overview& overview)
        {
            // Groups in one column share their x, so the number of different values is the number
            // of columns.
            std::set<float> columns;
            for (const auto& [name, place] : overview)
                columns.insert(place.rect.x);
            return static_cast<int>(columns.size());
        };
        const GroupScene::Overview all = arranger.arrangeAll();
        EXPECT_EQ(countColumns(all), columns) << count;
        EXPECT_EQ(all.at("a").rect.width, cell) << count;
        // The columns stand in the middle: three of 60 take 180 of 1000 and begin at 410, four of
        // 50 begin at 400.
        EXPECT_EQ(all.at("a").rect.x, (1000 - columns * cell) / 2) << count;
        EXPECT_EQ(countColumns(arranger.arrangeBeside(RightSide)), besideColumns) << count;
    }
}

// The upright playfield, played with the pointer.
class UprightPlayfield : public PlayfieldFixture
{
protected:
    UprightPlayfield()
    {
        ScreenMetrics& metrics = ScreenMetrics::instance();
        metrics.designWidth = 768;
        metrics.designHeight = 1024;
        // Design and screen have the same size, so the points in these tests are both logical and
        // screen coordinates.
        metrics.fit(768, 1024);
        groupImages->loadImages(getImagePath("groups/groups.xml", 0));    // with room for their names
        screen = &open<LayoutGroups>("groups/groups.xml");
        rest();
    }
    // The layout goes while the overrides below still work; from the destructor of the base class,
    // calls would no longer reach them.
    ~UprightPlayfield() override { root.reset(); }
    std::string getAspectPath(const std::string& path) const override { return getDataPath("aspect/3x4/" + path); }
    // Null while the root is a plain widget, as in the test of the group browser.
    Layout* getCurrentLayout() const override { return dynamic_cast<Layout*>(root.get()); }

    // Ten frames of 50 ms make 500 ms, enough for two movements of 200 ms.
    void rest() { update(50, 10); }
    void openGroup(const std::string& group, bool left)
    {
        // Skips the hit test, so it needs no position. The side matters only for the first group;
        // the second goes opposite.
        screen->onGroupTapped(group, left);
        rest();
    }
    // Drags from one point to another.
    void drag(const ofPoint& from, const ofPoint& to)
    {
        // No frame goes by between the three touches. With the same point twice this is a tap.
        root->touchDown(from);
        root->touchMoved(to);
        root->touchUp(to);
    }

    // Belongs to the root, so it has to be set again when another layout is opened.
    LayoutGroups* screen;
    // A group with one element: this is where it stands.
    const ofPoint left = {188, 504, 0}, right = {580, 504, 0};
};

TEST_F(UprightPlayfield, groupsOpenAtTheSideWhereTheyAreTappedAndCloseAgain)
{
    EXPECT_EQ(screen->getState(), LayoutGroups::Overview);
    const ofPoint flames = screen->getGroupImage("Flames")->getRect().getCenter();
    // Five to the left, because a tap on the middle line itself would count for the right half.
    click(flames.x - 5, flames.y);
    // The movement starts with the release, but the state follows only after the rest.
    EXPECT_TRUE(screen->isMoving());
    rest();
    EXPECT_EQ(screen->getState(), LayoutGroups::LeftOpen);
    // The middle is at 384, so the groups still closed have made room for the open one.
    EXPECT_GT(screen->getGroupImage("Ground")->getRect().x, 384);

    const ofPoint ground = screen->getGroupImage("Ground")->getRect().getCenter();
    click(ground.x, ground.y);
    rest();
    EXPECT_EQ(screen->getState(), LayoutGroups::BothOpen);
    // With two groups open there is no overview, so no picture is found for a third.
    EXPECT_EQ(screen->getGroupImage("Waters"), nullptr);

    click(60, 504);    // the picture of the left group
    rest();
    EXPECT_EQ(screen->getState(), LayoutGroups::RightOpen);
    // The command closes what is open, one group or two, and says that it did something. In the
    // overview it has nothing to close and returns false.
    EXPECT_TRUE(screen->handleCommand("2groups", {}));
    rest();
    EXPECT_EQ(screen->getState(), LayoutGroups::Overview);
    EXPECT_FALSE(screen->handleCommand("2groups", {}));
}

TEST_F(UprightPlayfield, anOpenGroupHasARoundBadgeForWhatIsNew)
{
    openGroup("Flames", true);
    openGroup("Ground", false);
    // Set while the groups are open, so the badges have to follow the number without a new
    // opening.
    for (const char* group : {"Flames", "Ground"})
        flow->getCurrentGame()->newElements.set(group, 2);
    rest();
    for (const Side side : {LeftSide, RightSide})
    {
        const GroupImage& header = screen->getPanel(side).header;
        const ofRectangle& badge = header.Widget::getChildren().front()->getRect();
        EXPECT_GT(badge.width, 0);
        EXPECT_FLOAT_EQ(badge.width, badge.height);
        // The badge is placed relative to its header, so both are added before comparing with the
        // edges of the screen at 0 and 768.
        EXPECT_GE(header.getRect().x + badge.x, 0) << side;
        EXPECT_LE(header.getRect().x + badge.x + badge.width, 768) << side;
    }
}

TEST_F(UprightPlayfield, elementsReactWhenOneIsDroppedOnTheOtherOrBothAreTapped)
{
    const auto react = [this]
    { return ReactionMessage::fromText(messageQueue.getMessage("REACTION_ELEMENTS")).results; };
    openGroup("Flames", true);
    openGroup("Ground", false);

    // Between the panels and far above the elements, where nothing lies to react with.
    drag(left, {384, 200});
    EXPECT_THAT(react(), IsEmpty());
    drag(left, right);
    EXPECT_EQ(react().at(0).name, "Lava");

    click(left.x, left.y);
    EXPECT_TRUE(screen->isElementSelected("Fire"));
    // A single frame is enough for the wobble to begin.
    update(50, 1);
    EXPECT_NE(screen->getPanel(LeftSide).find("Fire")->transform.getRotation(), 0) << "it wobbles";
    click(right.x, right.y);
    EXPECT_EQ(react().at(0).name, "Lava");
    // Used up by the reaction, so the next tap starts a new pair.
    EXPECT_FALSE(screen->isElementSelected("Fire"));
}

TEST_F(UprightPlayfield, aPairWithoutReactionShakes)
{
    openGroup("Flames", true);
    openGroup("Ground", false);
    // The pair counts as made once and repetitions are turned off, so the drop leads to no
    // reaction.
    flow->getCurrentGame()->setMadeCount({"Fire", "Earth"}, 1);
    commodities.getCommodity("disable_repetitions")->add(1, false);
    drag(left, right);

    const auto measure = [&]    // how far the picture of Fire is from its place
    {
        float nearest = width;
        // Only pictures exactly at the height of Fire count, and of those the nearest. The header
        // of the group is at that height too, but about 128 away, so it does not disturb the
        // measure.
        for (const Drawn& picture : listDrawn())
            if (const ofPoint way = picture.place.getCenter() - left; way.y == 0)
                nearest = std::min(nearest, std::abs(way.x));
        return nearest;
    };
    float widest = 0;
    // Fifty frames of 10 ms, each measured before the next one moves the picture.
    for (int ms = 0; ms < 500; ms += 10, update(10))
        widest = std::max(widest, measure());
    // The frames may miss the widest moment by a little, hence the tolerance.
    EXPECT_NEAR(widest, 3, 0.1);
    EXPECT_EQ(measure(), 0) << "it is over";
}

TEST_F(UprightPlayfield, eachOfSeveralEqualElementsIsTakenUpByItself)
{
    // Another game means that the open groups are forgotten, so the layout begins with the
    // overview again.
    close();
    flow->setCurrentGame("puzzle_1");
    root->willAppear();
    rest();
    openGroup("Waters", true);
    const auto& waters = screen->getPanel(LeftSide).getElements();
    // Stops here if the number is wrong, since the lines below reach for the third element.
    ASSERT_EQ(waters.size(), 3u);
    const ofPoint first = waters[0]->getRect().getCenter(), last = waters[2]->getRect().getCenter();

    click(last.x, last.y);
    update(50, 1);
    // All three have the same name. Only the copy number in the tile tells them apart, so the
    // first must stay still while the third wobbles.
    EXPECT_EQ(waters[0]->transform.getRotation(), 0);
    EXPECT_NE(waters[2]->transform.getRotation(), 0);
    // A second tap on the same copy lets it go instead of combining it with itself.
    click(last.x, last.y);
    EXPECT_FALSE(screen->isElementSelected("Water"));

    // Two copies of one element are still two elements, so this drop is a pair.
    drag(first, last);
    EXPECT_FALSE(screen->isElementSelected("Water")) << "they were to react";
}

TEST_F(UprightPlayfield, aReleaseMeansNothingOnceTheGroupsHaveMoved)
{
    const ofPoint flames = screen->getGroupImage("Flames")->getRect().getCenter();
    // One frame of 50 ms is shorter than the 200 ms of closing, ten are longer: the release is
    // tried early and late.
    for (const int framesHeld : {1, 10})
    {
        frame(1000);
        FakeScreens::click({flames.x - 5, flames.y});
        // Pressed while the overview is leaving and released on the header that has come
        // meanwhile. As a tap on the header it would close the group again.
        touchDown(flames);    // a second click, too late
        rest();
        touchUp({60, 504});    // where the open group has its picture
        rest();
        EXPECT_EQ(screen->getState(), LayoutGroups::LeftOpen) << framesHeld;

        touchDown(left);
        touchMoved(flames);
        // The group closes under a running drag. The release then falls where Flames stands in the
        // overview, and must not open it.
        screen->handleCommand("2groups", {});
        frame();
        update(50, framesHeld);
        touchUp(flames);
        rest();
        EXPECT_EQ(screen->getState(), LayoutGroups::Overview) << framesHeld;
    }
    // After all this an ordinary tap still has to work.
    click(flames.x - 5, flames.y);
    rest();
    EXPECT_EQ(screen->getState(), LayoutGroups::LeftOpen);
}

TEST_F(UprightPlayfield, showsAndSelectsWhatAnotherScreenAsksFor)
{
    // Flames opens second, so the left side is the one opened last.
    openGroup("Waters", false);
    openGroup("Flames", true);
    // The first return asks for nothing and must not lose which side was opened last. The second
    // needs Ground, so one of the two groups has to go, and that is Waters.
    for (const char* wanted : {"", "Earth"})
    {
        close();
        messageQueue.addMessage("SELECT_ELEMENT", wanted);
        root->willAppear();
        // Thirty frames of 50 ms leave time to come back, close one group and open another.
        update(50, 30);
    }
    EXPECT_EQ(screen->getState(), LayoutGroups::BothOpen);
    EXPECT_TRUE(screen->isElementSelected("Earth"));
    EXPECT_EQ(screen->getPanel(LeftSide).getGroupName(), "Flames") << "it was opened last";
    for (const Side side : {LeftSide, RightSide})
        EXPECT_TRUE(screen->getPanel(side).header.JImage::getImage()) << side;
}

TEST_F(UprightPlayfield, nothingStaysOpenForAnotherGameOrANewStart)
{
    // Leaves the layout and returns to the same one, so that it can still know what was open.
    const auto comeBack = [this]
    {
        close();
        root->willAppear();
        rest();
        return screen->getState();
    };
    openGroup("Flames", true);
    openGroup("Ground", false);
    EXPECT_EQ(comeBack(), LayoutGroups::BothOpen);

    flow->setCurrentGame("quest_1");
    EXPECT_EQ(comeBack(), LayoutGroups::Overview);
    // The state alone would not show a panel left over from the other game.
    EXPECT_FALSE(screen->getPanel(LeftSide).isOpen());

    flow->setCurrentGame("main_game_1");
    comeBack();
    Game& game = *flow->getCurrentGame();
    // The groups known from the start are there after a new start as well. Only one found later
    // shows that the game was started over under the same name.
    std::string later;    // a group that the player has yet to find
    for (const auto& [name, element] : game.getAvailableElements())
        if (!game.getOpenedGroups().contains(element->group))
            later = name;
    game.openElement(later);
    // The groups to arrange are gathered on appearing, so the new one needs a return before it can
    // be opened.
    comeBack();
    openGroup(game.getElement(later)->group, true);
    EXPECT_EQ(comeBack(), LayoutGroups::LeftOpen);
    // The name of the game stays the same; what changes is that the group is no longer opened.
    flow->resetGame("main_game_1");
    EXPECT_EQ(comeBack(), LayoutGroups::Overview);
}

TEST_F(UprightPlayfield, theWayOnLeadsOutAfterTheLastEpisode)
{
    flow->setCurrentGame("quest_6");
    flow->getCurrentGame()->completed = true;
    close();
    screen = &open<LayoutGroups>("groups/groups.xml");
    // Commands for the current layout reach this screen only once it is registered.
    getCommandHandlerRegistry()["cur_layout"] = screen;
    rest();
    // Only commands that follow from the event are to count.
    commands.clear();
    sendEvent("e_next_episode");
    // The way out is a movement too, and the command to leave comes at its end.
    rest();
    EXPECT_THAT(commands, testing::Contains(testing::Pair("layout", testing::ElementsAre("back"))));
    // The registry holds a plain pointer, which must not outlive the layout.
    unregisterCommandHandler("cur_layout", screen);
}

TEST_F(UprightPlayfield, aGroupOpenOnBothSidesMakesRoomForAnother)
{
    openGroup("Flames", true);
    // Called directly, to have the same group on both sides.
    screen->openSecondGroup(RightSide, "Flames");
    rest();
    close();
    messageQueue.addMessage("SELECT_ELEMENT", "Earth");
    root->willAppear();
    // Earth belongs to a third place, so one side closes before Ground opens and the element is
    // selected.
    update(50, 40);
    EXPECT_TRUE(screen->isElementSelected("Earth"));
}

TEST_F(UprightPlayfield, newsComesDownWhereNoGroupIs)
{
    const auto getMiddle = [this]
    {
        const Widget& note = *root->findChild("note", true);
        // Taken to global coordinates, since the note may lie inside other widgets.
        return note.getGlobalTransform().transformPoint(note.getBounds().getCenter()).x;
    };
    EXPECT_GT(getMiddle(), 600) << "at the right of all";
    openGroup("Flames", true);
    // Half of 768, so exactly in the middle.
    EXPECT_EQ(getMiddle(), 384) << "between the open one and the others";
}

TEST_F(UprightPlayfield, hintsTellOpenOrCombine)
{
    const auto tapHint = [this](const std::string& button)
    {
        // Opens the hints, looks whether they are on the screen, and presses the button of one of
        // them. Using a hint has to close the dialog.
        screen->handleCommand("show_hints", {});
        update(50, 1);
        Widget* popup = screen->findChild("hint_dialog");
        // A failure here leaves only the lambda; the test itself goes on.
        ASSERT_TRUE(popup);
        EXPECT_GE(popup->getRect().x, 0);
        EXPECT_GE(popup->getRect().y, 0);
        const Widget& use = *popup->findChild(button, true)->findChild("use", true);
        const ofPoint centre = use.getGlobalTransform().transformPoint(use.getBounds().getCenter());
        click(centre.x, centre.y);
        EXPECT_FALSE(screen->findChild("hint_dialog"));
    };
    const int before = hintCommodityCount(1);
    tapHint("hint1");
    // The first hint names an element that the player has yet to find, and costs one.
    EXPECT_FALSE(flow->getCurrentGame()->getOpenedElements().contains(messageQueue.getMessage("HINT_ELEMENT")));
    EXPECT_EQ(hintCommodityCount(1), before - 1);

    tapHint("hint2");
    update(50, 40);
    EXPECT_EQ(screen->getState(), LayoutGroups::BothOpen);
    // The second hint opens both groups but leaves combining to the player.
    EXPECT_FALSE(messageQueue.hasMessage("REACTION_ELEMENTS"));

    tapHint("hint3");
    // The third goes on to the reaction itself, which takes more steps and so gets 80 frames, or 4
    // seconds.
    update(50, 80);
    EXPECT_FALSE(ReactionMessage::fromText(messageQueue.getMessage("REACTION_ELEMENTS")).results.empty());
}

TEST_F(UprightPlayfield, aHintForAnAdvertisementIsUsedAtOnce)
{
    Commodity& hint = *commodities.getCommodity("hint2");
    // With none left, what is used below can only come from the advertisement.
    hint.spend(hint.getAmount());
    // Never called by name: it has to exist while the event is sent.
    AdHintListener advertisements;
    sendTextEvent("event_ad_hint_return", nullptr, "hint2");
    update(50, 40);
    EXPECT_EQ(screen->getState(), LayoutGroups::BothOpen);
    // The hint is gained and used in one go, so the amount is 0 again.
    EXPECT_EQ(hint.getAmount(), 0u);
}

TEST_F(UprightPlayfield, aTapBesideTheHintsOnlyClosesThem)
{
    const int before = hintCommodityCount(2);
    EXPECT_TRUE(screen->handleCommand("show_hints", {}));
    update(50, 4);
    const ofPoint flames = screen->getGroupImage("Flames")->getRect().getCenter();
    // At the height of 5 the tap is near the upper edge, outside the dialog.
    click(flames.x, 5);
    EXPECT_FALSE(screen->findChild("hint_dialog"));
    EXPECT_EQ(screen->getState(), LayoutGroups::Overview);
    // The state changes only after a movement, so it alone would not show that a group had begun
    // to open.
    EXPECT_FALSE(screen->isMoving());
    EXPECT_EQ(hintCommodityCount(2), before);
}

TEST_F(UprightPlayfield, resultsStandAboveTheirGroups)
{
    ReactionMessage reaction;
    reaction.game = "main_game_1";
    reaction.results = {{"Lava", true}, {"Steam", true}, {"Stone", true}};
    // Has to wait in the queue before the result screen appears and looks for it.
    messageQueue.addMessage("REACTION_RESULT", reaction.toText());
    layouts.loadLayouts("layouts.xml");
    Layout* result = layouts.acquireLayout("ReactionResult");
    // The layouts for this aspect have to lead to the upright variant.
    ASSERT_TRUE(dynamic_cast<LayoutReactionResultPortrait*>(result));
    result->willAppear();
    result->update(200);

    std::vector<ofRectangle> elements, groups;
    // Elements and groups are children of the same field. Sorting them by type keeps their order,
    // so equal indices belong together below.
    for (const Widget* child : result->findChild("field", true)->getChildren())
        if (dynamic_cast<const ElementImage*>(child))
            elements.push_back(child->getRect());
        else if (dynamic_cast<const GroupImage*>(child))
            groups.push_back(child->getRect());
    ASSERT_EQ(elements.size(), 3u);
    ASSERT_EQ(groups.size(), 3u);
    for (size_t i = 0; i < groups.size(); ++i)
    {
        EXPECT_NEAR(elements[i].getCenter().x, groups[i].getCenter().x, 1);
        // Heights grow downwards: the lower edge of the element lies above the upper edge of its
        // group.
        EXPECT_LT(elements[i].y + elements[i].height, groups[i].y);
        EXPECT_GE(elements[i].x, 0);
        EXPECT_LE(elements[i].x + elements[i].width, 768);
    }
    // This layout is not the root of the fixture, so the test ends it and gives it back itself.
    result->didDisappear();
    layouts.releaseLayout("ReactionResult");
}

TEST_F(UprightPlayfield, theGroupBrowserFollowsThePatternForTheNumberOfGroups)
{
    // The entry named after the number of groups counts: "4" gives four places at half size,
    // counted in cells, while "3" must be left aside.
    write("pattern.xml", R"(<Widget><Widget name="4" scale="0.5"><Widget name="0"/><Widget name="1" x="1"/>
        <Widget name="2" y="1"/><Widget name="3" x="1" y="1"/></Widget><Widget name="3"/></Widget>)");
    load(R"(<Widget><GroupPortraitWidgetGroups name="groups" width="700" height="700" side="left" left="pattern.xml"/>
        </Widget>)");
    root->didDisappear();    // the second time they stand there once, too
    root->willAppear();
    root->update(0);

    // Cut to whole units before halving: 101.6 becomes 101 and then 50.5.
    const float width = std::trunc(groupImages->getMaxSize().x) / 2,
                height = std::trunc(groupImages->getMaxSize().y) / 2;
    std::vector<ofRectangle> places;
    for (const Widget* group : find<Widget>("grid")->getChildren())
        places.push_back(group->getRect());
    // In the order of the pattern: the first cell, the one beside it, the one below, and the one
    // across.
    EXPECT_THAT(places,
                testing::ElementsAre(ofRectangle{0, 0, width, height}, ofRectangle{width, 0, width, height},
                                     ofRectangle{0, height, width, height}, ofRectangle{width, height, width, height}));
}

TEST_F(UprightPlayfield, aNewPlayerIsLedToTheFirstReaction)
{
    const auto expectArrowAt = [&](const char* id, const ofRectangle& place)
    {
        // Groups may still be moving, and the arrow has to be compared with their last place.
        rest();
        const Widget* arrow = screen->findChild(id);
        ASSERT_TRUE(arrow) << id;
        const ofPoint way = arrow->getPosition() - place.getCenter();
        // The arrow may point from up to 10 outside the place: for one 60 wide that is 40 from its
        // centre.
        EXPECT_LE(std::abs(way.x), place.width / 2 + 10) << id;
        EXPECT_LE(std::abs(way.y), place.height / 2 + 10) << id;
    };

    expectArrowAt("arrow_group_expand", screen->getGroupImage("Flames")->getRect());
    // Not the group the arrow asked for, so now it asks to close this one.
    openGroup("Waters", false);
    expectArrowAt("arrow_group_collapse", screen->getPanel(RightSide).header.getRect());
    screen->closeGroup(RightSide);
    rest();
    openGroup("Flames", true);
    expectArrowAt("arrow_group_expand", screen->getGroupImage("Ground")->getRect());
    openGroup("Ground", false);
    // Once both groups are open the arrow goes to the elements, and after the tap on Fire it moves
    // on to Earth.
    expectArrowAt("arrow_element", screen->getPanel(LeftSide).find("Fire")->getRect());
    click(left.x, left.y);
    expectArrowAt("arrow_element", screen->getPanel(RightSide).find("Earth")->getRect());
    click(right.x, right.y);
    rest();
    // After the first reaction the player needs no more help.
    EXPECT_FALSE(screen->findChild("arrow_element"));
}

// Taps and drags come at any moment, also while something moves, and reactions take the player elsewhere.
TEST_F(UprightPlayfield, backLeadsBackWhateverThePlayerDoes)
{
    Game& game = *flow->getCurrentGame();
    for (const auto& [name, element] : game.getAvailableElements())
        if (element->group < "G")    // enough for a reaction now and then
            game.openElement(name);
    getCommandHandlerRegistry()["cur_layout"] = screen;
    const auto anywhere = [&]
    {
        std::vector<const Widget*> targets;
        for (const auto& [name, group] : game.getOpenedGroups())
            if (const GroupImage* image = screen->getGroupImage(name))
                targets.push_back(image);
        for (const Side side : {LeftSide, RightSide})
            for (const auto& element : screen->getPanel(side).getElements())
                targets.push_back(element.get());
        // Two more than there are targets: with ten targets, two choices in twelve give a point
        // anywhere. It also works when there is no target at all.
        const int choice = randomIndex(static_cast<int>(targets.size()) + 2);
        if (choice >= static_cast<int>(targets.size()))
            return ofPoint{randomFloat(0, 768), randomFloat(0, 1024)};
        return targets[choice]->getGlobalTransform().transformPoint(targets[choice]->getBounds().getCenter());
    };
    int reactions = 0;
    for (int seed = 0; seed < 150; ++seed)
    {
        // Each round has its own seed, which the message names if the round fails.
        seedRandom(seed);
        for (int i = 0; i < 8; ++i)
        {
            const ofPoint from = anywhere();
            // About one time in three the pointer goes elsewhere; otherwise this is a tap.
            drag(from, randomIndex(3) == 0 ? anywhere() : from);
            // Three frames of at most 60 ms stay below the 200 ms of a movement, so the next touch
            // can come in the middle of it.
            update(randomFloat(0, 60), 3);
            // Takes the changes and clears them at once, so that each one is answered only once.
            if (std::exchange(layoutChanges, {}).empty())
                continue;
            ++reactions;
            // A reaction leads to another screen; here the player returns from it shortly after.
            close();
            update(50, 5);
            root->willAppear();
            root->update(0);
            root->didAppear();
        }
        update(50, 60);    // one thing after the other
        // Three presses have to be enough from any state. In the overview none is made, since
        // there it would mean a pause.
        for (int presses = 0; presses < 3 && screen->getState() != LayoutGroups::Overview; ++presses)
        {
            screen->onBack();
            update(50, 30);
        }
        EXPECT_EQ(screen->getState(), LayoutGroups::Overview) << "after actions " << seed;
        // Changes from going back must not count as a reaction in the next round.
        layoutChanges.clear();
    }
    // Shows that the rounds really led to reactions, without which returning from them would not
    // have been tried.
    EXPECT_GT(reactions, 10);
    unregisterCommandHandler("cur_layout", screen);
}

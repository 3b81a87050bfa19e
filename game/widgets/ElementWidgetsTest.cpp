/*
 * Tests element images, alone and in a slot, with real layouts and touches. The fixture is the
 * delegate of the image under test and also listens for events, and it writes both into one list,
 * so the tests can check their order. A delegate call is noted with its x coordinate, a text event
 * with its text and other events with their name.
 */
#include "core/JEvent.h"
#include "core/TestEar.h"
#include "framework/Graphics.h"
#include "game/ElementImagesManager2.h"
#include "game/RegisterGame.h"
#include "game/widgets/ElementSlot.h"
#include "ui/TestScreen.h"

#include <gmock/gmock.h>
#include <optional>

using testing::ElementsAre;

class ElementWidgets : public TestScreen, public ElementImageDelegate
{
protected:
    ElementWidgets()
    {
        registerGameWidgets();
        elementImages.emplace();
        elementImages->loadStyles();
        elementImages->load(getImagePath("elements/elements.xml", 0), {{"Fire", {}}});
    }
    ~ElementWidgets() override
    {
        // The widgets go first, since they use the images manager.
        root.reset();
        elementImages.reset();
    }

    void onElementPressed(BaseElementImage*, const ofPoint& point) override { note("press", point); }
    void onElementDragged(BaseElementImage*, const ofPoint& point) override { note("drag", point); }
    void onElementReleased(BaseElementImage* image, const ofPoint& point) override
    {
        note("release", point);
        // Lets go of the image in the middle of its touchUp, as a delegate may do.
        if (leavesOnRelease)
            image->setDelegate(nullptr);
    }
    void note(const std::string& what, const ofPoint& point)
    {
        heard.push_back(what + " " + std::to_string(static_cast<int>(point.x)));
    }

    std::optional<ElementImagesManager2> elementImages;
    std::vector<std::string> heard;
    Ear ear{{"e_user_interaction", "event_element_slot", "event_element_slot_dragged"},
            [this](const Event& event)
            {
                const auto* text = event.data.as<std::string>();
                heard.push_back(text ? *text : event.name);
            }};
    bool leavesOnRelease = false;
};

TEST_F(ElementWidgets, pressesReachTheDelegateInTheElementsOwnCoordinates)
{
    load(R"(<Widget><ElementWidget name="fire" element="Fire" x="100" y="100"/></Widget>)");
    auto* fire = find<ElementWidget>("fire");
    click(110, 110);
    // Without a delegate the press is not taken, so not even "e_user_interaction" is heard.
    EXPECT_THAT(heard, ElementsAre());

    fire->setDelegate(this);
    // The element begins at x = 100, so 90 misses it.
    click(90, 110);
    EXPECT_THAT(heard, ElementsAre());
    root->touchDown({110, 110});
    root->touchMoved({300, 110});
    root->touchUp({300, 110});
    // The points arrive less the element's place: 110 - 100 = 10 and 300 - 100 = 200. The drag
    // goes on outside the bounds.
    EXPECT_THAT(heard, ElementsAre("press 10", "drag 200", "release 200", "e_user_interaction"));

    heard.clear();
    leavesOnRelease = true;
    click(110, 110);
    // With the delegate gone after the release, "e_user_interaction" is no longer sent.
    EXPECT_THAT(heard, ElementsAre("press 10", "release 10"));
}

TEST_F(ElementWidgets, theFrameFollowsTheStateOfTheElement)
{
    Game::ElementInfo fire;
    fire.name = "Fire";
    fire.hasPair = true;
    // A lock that ends in 60 seconds wins over the pair, which alone would give the solid frame.
    fire.unlockTime = now + 60;
    ElementImage image(&fire);
    EXPECT_EQ(image.getFrameKind(), GhostFrame);
    EXPECT_EQ(image.getBounds(), (ofRectangle{0, 0, 120, 148}));

    // No refresh follows this change: drawing alone has to notice it.
    fire.unlockTime = 0;
    beginFrame(width, height);
    image.draw();
    endFrame();
    EXPECT_EQ(image.getFrameKind(), SolidFrame);
}

TEST_F(ElementWidgets, aSlotIsFilledByItsEventAndGivesTheElementBack)
{
    load(R"(<Widget><ElementSlot name="slot" width="60" height="74" event="e_fill">
            <Image name="frame"/><Widget name="element" width="60" height="74"/>
            <Button name="click" width="60" height="74" sound=""/><Button name="clear" x="50" width="10" height="10" sound=""/>
            </ElementSlot></Widget>)");
    const auto* slot = find<ElementSlot>("slot");
    // Forgets the "remove" that the slot sends when it appears.
    heard.clear();
    click(30, 30);
    EXPECT_THAT(heard, ElementsAre("click", "e_user_interaction"));

    heard.clear();
    sendJsonEvent("e_fill", nullptr, R"({"element": {"name": "Fire", "frame": "final", "size": {"slotSize": true}}})");
    ASSERT_TRUE(slot->getElement());
    EXPECT_EQ(slot->getElement()->getElementName(), "Fire");
    EXPECT_EQ(slot->getElement()->getFrameKind(), FinalFrame);
    // 60 is the width of the place, taken because of "slotSize"; the frame itself is 120 wide.
    EXPECT_EQ(slot->getElement()->getBounds().width, 60);
    EXPECT_FALSE(find<Widget>("frame")->isVisible());

    root->touchDown({30, 30});
    root->touchMoved({34, 30});
    // A way of exactly 4 is not yet a drag, so only the filling has been heard.
    EXPECT_THAT(heard, ElementsAre("add"));
    root->touchMoved({35, 30});
    root->touchMoved({50, 30});
    // The move to 35 makes the way 5 and reports the drag; the move to 50 adds no second report.
    EXPECT_THAT(heard, ElementsAre("add", "event_element_slot_dragged"));
    root->touchUp({50, 30});

    // This point lies on the "clear" button, which covers x from 50 to 60 and y from 0 to 10.
    click(55, 5);
    EXPECT_FALSE(slot->getElement());
    EXPECT_TRUE(find<Widget>("frame")->isVisible());
}

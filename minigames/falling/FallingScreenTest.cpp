/*
 * Tests the falling game inside its real layout, with touches and frames instead of direct calls.
 * The fixture registers the types, loads the layouts and opens the screen; the tests then compare
 * what the widgets show with the state of the game.
 */
#include "core/KeyValueMap.h"
#include "game/widgets/ElementSlot.h"
#include "minigames/RegisterMinigames.h"
#include "minigames/falling/RozevOrez.h"
#include "playfield/PlayfieldFixture.h"
#include "screens/RegisterScreens.h"
#include "ui/widgets/Label.h"

struct FallingScreen : PlayfieldFixture
{
    FallingScreen()
    {
        registerScreenTypes();
        registerMinigameTypes();
        layouts.loadLayouts("layouts.xml");
        navigation.setLayout("RozevOrez");
        // A frame has to pass after the change of layout before the game is looked up in it.
        frame(16);
        game = getCurrentLayout()->findChildOf<RozevOrez>("game");
    }
    ~FallingScreen() override
    {
        // Moves to another screen first, so that the game's layout is no longer in use and can be
        // purged. The game pointer is not to be used after that.
        navigation.setLayout("MiniGames");
        layouts.purgeUnusedLayouts();
        layouts.deleteReleased();
    }

    void tap(const ofPoint& point)
    {
        touchDown(point);
        touchUp(point);
        frame(16);
    }
    void tapSwap()
    {
        const Widget* button = getCurrentLayout()->findChild("swap", true);
        // The bounds are the button's own coordinates, while a tap needs those of the screen.
        tap(button->getGlobalTransform().transformPoint(button->getBounds().getCenter()));
    }
    std::string textOf(const std::string& widget, const std::string& label)
    {
        return getCurrentLayout()->findChild(widget, true)->findChildOf<Label>(label)->getText();
    }
    std::string elementIn(const std::string& slot)
    {
        return getCurrentLayout()->findChildOf<ElementSlot>(slot)->getElement()->getElementName();
    }

    RozevOrez* game = nullptr;
};

TEST_F(FallingScreen, showsWhatIsFoundWantedAndNext)
{
    // The four start elements, out of the 10 that the first level asks for.
    EXPECT_EQ(textOf("found", "value"), "4/10");
    EXPECT_EQ(textOf("bonus", "points"), "300") << "as many as whoever makes it gets";
    EXPECT_FALSE(game->getProgress().book.elements.at(elementIn("bonus")).found);

    // Both names are taken before any swap, to be compared crosswise afterwards.
    const std::string falling = game->getFallingTile()->getName(), next = elementIn("next");
    tapSwap();
    EXPECT_EQ(elementIn("next"), next) << "not while the game is explained";
    // One tap for each message of the explanation, after which the swap must work.
    for (const ofPoint& message : {ofPoint{170, 160}, ofPoint{1100, 320}, ofPoint{683, 400}})
        tap(message);
    tapSwap();
    EXPECT_EQ(elementIn("next"), falling);
    EXPECT_EQ(game->getFallingTile()->getName(), next);
}

TEST_F(FallingScreen, whoeverHasFoundEverythingIsAskedForNothing)
{
    Game& package = *flow->getGame("rozevorez");
    std::string all;
    // Joined with the separator that FallingProgress uses for its lists.
    for (const auto& [name, element] : package.getAvailableElements())
        all += name + "`";

    // The second round shows that the bonus comes back when there is something left to find.
    for (const bool hasAll : {true, false})
    {
        // The save is changed while the game's screen is away, and the game meets it on entering
        // again.
        navigation.setLayout("MiniGames");
        KeyValueMap save(package.get("userData"));
        save.setString("foundElts", hasAll ? all : "Fire`Water`Earth`Air");
        package.set("userData", save.toString());
        navigation.setLayout("RozevOrez");
        for (int i = 0; i < 3; ++i)
            frame(16);
        // Visible must be the opposite of hasAll.
        EXPECT_NE(getCurrentLayout()->findChild("bonus", true)->isVisible(), hasAll);
    }
}

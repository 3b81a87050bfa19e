/*
 * Puts tutorial widgets into a screen and lets them decide, each time they appear, whether to show
 * something. That needs a game with light and a setting that is still off. The one for the shop
 * also wants the stored count of glow ends to be exactly 1, and points an arrow at the light on
 * sale. Its arrow goes on an event, when the widget disappears or when it is destroyed.
 */
#include "progression/tutorials/GlowTutorial.h"

#include "core/Config.h"
#include "core/Device.h"
#include "game/state/Light.h"
#include "ui/Layout.h"
#include "ui/LayoutManager.h"
#include "ui/Screens.h"

// How often the light ran out.
static uint32_t getGlowEndCount()
{
    return config().getInt("glow_end_count");
}

bool GlowTutorialBase::isDone() const
{
    return config().getBool(getConfigKey());
}

void GlowTutorialBase::didAppear()
{
    Widget::didAppear();
    if (isLightGame() && !isDone())
        show();
}

void GlowTutorialTwoAHalf::show()
{
    Layout* const screen = getCurrentLayout();
    Widget* const light = screen ? screen->findChild("light" + std::to_string(getLightType()), true) : nullptr;
    // Checked before the count is changed: if this layout has no such light, the count stays 1 and
    // a later visit can still show the arrow.
    if (getGlowEndCount() != 1 || !light)
        return;

    config().setInt("glow_end_count", 2);    // never again
    const std::string id = "arrow_goal", text = "TUT_GLOW_END_SECOND_SHOP";
    // In landscape the arrow is placed beside the light on the screen; otherwise it becomes a
    // child of the light itself, shifted 120 to the left.
    if (getLayoutManager()->isLandscape())
        arrows.showArrowAtWidget(id, text, TutorialDirection::Right, light);
    else
        arrows.showArrowInWidget(id, text, TutorialDirection::DownLeft, *light, {-120, 0, 0});
    hearWhileShown({"event_shop_item_click", "event_shop_item_buy"});
}

void GlowTutorialTwoAHalf::didDisappear()
{
    arrows.removeArrows();
    Widget::didDisappear();
}

bool GlowTutorialTwoAHalf::onEvent(const Event&)
{
    arrows.removeArrows();
    return false;
}

template <class Tutorial> static void addTutorial(Widget& screen)
{
    // Made before the check because the object knows its own name. If the game is another one or
    // the screen already has such a child, it is destroyed again on return.
    auto tutorial = std::make_unique<Tutorial>();
    if (Device::instance()->getShortGameID() == "qv" && !screen.findChild(tutorial->getName()))
        screen.adopt(std::move(tutorial), 2000);
}

void addGlowTutorialTwoAHalf(Widget& shop)
{
    addTutorial<GlowTutorialTwoAHalf>(shop);
}

void addGlowTutorials(Widget& playfield)
{
    addTutorial<GlowTutorialOne>(playfield);
    addTutorial<GlowTutorialThree>(playfield);
}

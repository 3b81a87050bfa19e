/*
 * Places arrows that point at widgets or rectangles of the current screen. The show methods work
 * out a position, and prepareArrow() finds the arrow by its id or creates it and gives it its look
 * and text. Each arrow is owned by the widget it was put into; the list here only watches it and
 * is tested before use, as an arrow can vanish with its screen. Hidden arrows stay in the list for
 * the next call, while removeArrows() gives them up for good.
 */
#include "progression/tutorials/TutorialPopup.h"

#include "core/Strings.h"
#include "progression/tutorials/TutorialArrow.h"
#include "ui/Layout.h"
#include "ui/LayoutManager.h"
#include "ui/Screens.h"

#include <algorithm>
#include <array>
#include <cmath>

static constexpr int aboveAll = 2000;

namespace
{
struct Placement
{
    std::string name;
    float x, y;    // on which side of its target the arrow stands
};

// The order has to match TutorialDirection, as the index is cast to and from it. An arrow stands
// opposite to where it points: "up" has y = 1, below its target. The names are also part of the
// file names of the arrows.
const std::array<Placement, 12> placements = {{
    {"up", 0, 1},
    {"left", 1, 0},
    {"right", -1, 0},
    {"down", 0, -1},
    {"down_left", 0, -1},
    {"down_right", 0, -1},
    {"up_left", 0, 1},
    {"up_right", 0, 1},
    {"left_up", 1, 0},
    {"left_down", 1, 0},
    {"right_up", -1, 0},
    {"right_down", -1, 0},
}};

const Placement& getPlacement(TutorialDirection direction)
{
    return placements[static_cast<std::size_t>(direction)];
}

// From the middle of the target almost to its edge.
ofPoint getDisplacement(TutorialDirection direction, const ofRectangle& target)
{
    // Dividing by 2.2 rather than 2 stops short of the edge: for a target 220 wide, "left" gives
    // 100 to the right of the middle, where the edge is at 110.
    const Placement& side = getPlacement(direction);
    return {side.x * target.width / 2.2f, side.y * target.height / 2.2f, 0};
}

ofPoint readOffset(const Widget* target)
{
    float values[2] = {0, 0};
    parseFloatPair(getPropertyOr(target, "tut_offset", ""), values);
    return {values[0], values[1], 0};
}

ofRectangle getRectOnScreen(const Widget& widget)
{
    const Affine2D transform = widget.getGlobalTransform();
    const ofRectangle& bounds = widget.getBounds();
    // Two opposite corners are transformed, so the size on the screen includes the scale of the
    // widget and its parents.
    const ofPoint from = transform.transformPoint({});
    const ofPoint to = transform.transformPoint({bounds.width, bounds.height, 0});
    return {from.x, from.y, std::abs(to.x - from.x), std::abs(to.y - from.y)};
}

// The part of the screen that moves with the player's view, where there is one.
Widget& getArrowParent(Layout& screen)
{
    Widget* const area = screen.findChild("animated_area", true);
    if (!area)
        return screen;
    if (!getLayoutManager()->isLandscape())
    {
        area->z = 999;
        area->getParent()->addChild(nullptr, 0, true);
    }
    return *area;
}
}

TutorialDirection parseTutorialDirection(const std::string& name)
{
    const auto placement = std::ranges::find(placements, name, &Placement::name);
    // An unknown or empty name means Left. Otherwise the index is the direction: "right" is the
    // third entry and gives the value 2.
    return placement == placements.end() ? TutorialDirection::Left
                                         : static_cast<TutorialDirection>(placement - placements.begin());
}

void TutorialPopup::showArrowAt(const std::string& arrowId, const std::string& textKey, TutorialDirection direction,
                                const ofRectangle& rect, const ofPoint& point, const Widget* target)
{
    Layout* const screen = getCurrentLayout();
    // An empty rectangle stands for a target that is not there. The arrow is only hidden, so a
    // later call with the same id can use it again.
    if (!screen || rect == ofRectangle() || (target && target->has("tut_no_show")))
        return hideArrow(arrowId);

    TutorialArrow& arrow = prepareArrow(arrowId, textKey, direction, getArrowParent(*screen), target);
    arrow.offset = point + readOffset(target);
    arrow.setPosition(rect.getCenter() + arrow.offset + getDisplacement(direction, rect));
    arrow.update(0);    // takes its place before its first picture
}

void TutorialPopup::showArrowAtWidget(const std::string& arrowId, const std::string& textKey,
                                      TutorialDirection direction, const Widget* widget, const ofPoint& point)
{
    // A null widget becomes an empty rectangle, which hides the arrow.
    showArrowAt(arrowId, textKey, direction, widget ? getRectOnScreen(*widget) : ofRectangle(), point, widget);
}

void TutorialPopup::showArrowForWidget(const std::string& arrowId, const std::string& textKey, const Widget* widget,
                                       const ofPoint& point)
{
    // Without a widget nothing happens at all: unlike in showArrowAtWidget(), an arrow with this
    // id stays as it is.
    if (widget)
        showArrowAtWidget(arrowId, textKey, parseTutorialDirection(getPropertyOr(widget, "tutorial_direction", "")),
                          widget, point);
}

void TutorialPopup::showArrowInWidget(const std::string& arrowId, const std::string& textKey,
                                      TutorialDirection direction, Widget& widget, const ofPoint& point)
{
    if (widget.has("tut_no_show"))
        return hideArrow(arrowId);

    // Only the size is used from here on. The arrow becomes a child of the widget, so its position
    // counts from the widget's own corner and it moves along with it.
    const ofRectangle rect = getRectOnScreen(widget);
    const ofPoint middle = {rect.width / 2, rect.height / 2, 0};
    TutorialArrow& arrow = prepareArrow(arrowId, textKey, direction, widget, &widget);
    arrow.setPosition(middle + point + readOffset(&widget) + getDisplacement(direction, rect));
}

void TutorialPopup::removeArrows()
{
    // The arrows are only marked, and their parents still own them. As the list is emptied, the
    // next call creates a new arrow even if the old one with the same id has not gone yet.
    for (const WidgetPointer<TutorialArrow>& arrow : arrows)
        if (arrow)
            arrow->markedForRemoval = true;
    arrows.clear();
}

TutorialArrow* TutorialPopup::findArrow(const std::string& arrowId) const
{
    // Entries whose arrow has been destroyed remain in the list as empty pointers and are skipped.
    for (const WidgetPointer<TutorialArrow>& arrow : arrows)
        if (arrow && arrow->getName() == arrowId)
            return arrow.get();
    return nullptr;
}

void TutorialPopup::hideArrow(const std::string& arrowId)
{
    if (TutorialArrow* arrow = findArrow(arrowId))
        arrow->setVisible(false);
}

TutorialArrow& TutorialPopup::prepareArrow(const std::string& arrowId, const std::string& textKey,
                                           TutorialDirection direction, Widget& parent, const Widget* target)
{
    TutorialArrow* arrow = findArrow(arrowId);
    // The parent matters only here: an arrow that is found again stays where it was first put.
    if (!arrow)
    {
        arrow = parent.adopt(std::make_unique<TutorialArrow>(arrowId), aboveAll);
        arrows.emplace_back(arrow);
    }

    // The target may bring its own look; otherwise the direction chooses the file, such as
    // tutorial/tutorial_arrow_up.xml for "up".
    std::string file = getPropertyOr(target, "tutorial_file", "");
    if (file.empty())
        file = "tutorial/tutorial_arrow_" + getPlacement(direction).name + ".xml";
    if (arrow->setXmlFile(file))
    {
        // Has to come before loading, which adds the new children, or both looks would be there
        // together.
        arrow->removeAllChildren();    // those of its former look
        arrow->loadPendingXml();
    }
    // Name and text are set after loading: findArrow() needs the id whatever name the file may
    // give, and the text goes into a label that comes from the file.
    arrow->setName(arrowId);
    arrow->setText(true, textKey);
    // Called on every showing, so an arrow that is used again also starts at a new random point of
    // its swing.
    arrow->willAppear();
    arrow->setVisible(true);
    return *arrow;
}

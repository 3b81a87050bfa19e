/*
 * Turns press, move and release on an element of the table into a drag or a tap. press() hides the
 * element and puts an enlarged copy into the layer, move() shifts the copy and marks the target
 * under it, and release() decides between a ghost offer, a reaction, a tap and the flight home.
 * That flight outlives the release: update() has to keep running until landIfHome() finds it
 * finished, and till then the source stays hidden and isDragging() stays true.
 */
#include "playfield/landscape/ElementDragLandscape.h"

#include "core/JEvent.h"
#include "game/widgets/ElementImage.h"
#include "media/sound/SoundManager.h"
#include "playfield/landscape/BaseGroupLandscapeGameWidget.h"
#include "playfield/landscape/PaneEffects.h"
#include "ui/WidgetTree.h"
#include "ui/animation/EffectorImage.h"
#include "ui/animation/WidgetEffectors.h"

#include <cfloat>
#include <cmath>

static constexpr float liftedScale = 1.3f;      // of the dragged copy, and of what it would fall on
static constexpr float neededOverlap = 0.3f;    // part of an element that the copy has to cover
static const char* const flightHome = "home";

// Elements locked by time can be woken up, but not combined.
static bool isReady(const BaseElementImage& image)
{
    // An element without info counts as ready; only a positive unlockTime holds one back.
    const Game::ElementInfo* info = image.getElementInfo();
    return !info || info->unlockTime <= 0;
}

static void setRotation(Widget& widget, float degrees)
{
    widget.transform.setRotation(normalizeAngle(degrees));
}

void ElementDragLandscape::appear()
{
    const int topmost = 2000;
    table.addChild(&layer, topmost);
    layer.setRect(table.getBounds());
    layer.setVisible(false);
}

void ElementDragLandscape::disappear()
{
    endDrag();
    deselect();
    effects.clear();
    layer.removeFromParent();
}

void ElementDragLandscape::update(double elapsedMs)
{
    effects.update(elapsedMs);
    landIfHome();
}

// Press, move, release

void ElementDragLandscape::press(BaseElementImage& image, const ofPoint& point)
{
    // A copy may still be flying home from the last drag; it goes, and its source shows again,
    // before the next one starts.
    endDrag();
    if (!isReady(image))
        return;
    if (&image == selected.get())
        setRotation(image, 0);
    // Shaking has to end before startDrag() reads where the image lies, or the momentary shift
    // would go into copyOrigin.
    for (const char* shaking : {"wrong_1", "wrong_2"})
        if (Effector* effect = effects.findByName(shaking))
        {
            effect->update(1000);    // back to its place
            effects.removeByName(shaking);
        }

    startDrag(image, point);
    playSoundIfEnabled("element_click");
    sendJsonEvent("e_user_interaction", &table);
    sendEvent("event_element_down", &table, dragCopy.get());
}

void ElementDragLandscape::startDrag(BaseElementImage& image, const ofPoint& point)
{
    const Game::ElementInfo* info = image.getElementInfo();
    auto copy = info ? std::make_unique<ElementImage>(info, "drag")
                     : std::make_unique<ElementImage>(image.getElementName(), "drag");
    const float width = image.getBounds().width, height = image.getBounds().height;
    // Half the growth goes to each side, so the copy keeps the centre of the source: 100 wide
    // becomes 130 and starts 15 further left.
    const ofPoint growth = {width * (liftedScale - 1) / 2, height * (liftedScale - 1) / 2, 0};
    copyOrigin = convertPointToWidget({}, &image, &layer) - growth;
    copy->setRect({copyOrigin.x, copyOrigin.y, width * liftedScale, height * liftedScale});
    dragCopy = layer.adopt(std::move(copy), 0);
    layer.setVisible(true);

    pressPoint = point;
    dragSource = &image;
    image.setVisible(false);
}

void ElementDragLandscape::move(const ofPoint& point)
{
    if (!dragCopy)
        return;
    // Measured from the press and added to copyOrigin, not to the last position, so that small
    // errors don't add up over many moves.
    const ofPoint way = point - pressPoint;
    dragCopy->setPosition(copyOrigin + way);
    if (std::hypot(way.x, way.y) > FLT_EPSILON)
        sendEvent("event_element_drag", &table, dragCopy.get());
    highlight(findTarget());
}

BaseElementImage* ElementDragLandscape::findTarget() const
{
    float overlap = 0;
    BaseElementImage* target = table.findElementUnder(*dragCopy, overlap);
    return overlap > neededOverlap ? target : nullptr;
}

// The first matching case wins: a locked element, a locked target, a ready target, a short way, a
// long way. flyHome() returns early because the copy and the visible layer are still needed; the
// other cases end the drag here.
void ElementDragLandscape::release(BaseElementImage& image, const ofPoint& point)
{
    sendEvent("event_element_up", &table, dragCopy.get());
    const ofPoint way = point - pressPoint;
    if (!isReady(image))
        ghostOffer.offer(image.getElementName());
    else if (highlightTarget && !isReady(*highlightTarget))
        ghostOffer.offer(highlightTarget->getElementName());
    else if (highlightTarget)
    {
        const bool reacts = table.tryReaction(highlightTarget.get(), dragSource.get());
        deselect();
        if (!reacts && dragCopy)
            return flyHome();
    }
    else if (dragCopy && std::hypot(way.x, way.y) < dragCopy->getBounds().width)
        tap(image);
    else if (dragCopy)
        return flyHome();

    endDrag();
    layer.setVisible(false);
}

void ElementDragLandscape::tap(BaseElementImage& image)
{
    // On a first tap the table may open the element; if it doesn't, the element becomes the
    // selected one.
    if (!selected)
    {
        if (!table.openFoundElement(dragSource.get()))
            table.selectElement(dragSource.get());
        return;
    }
    // A second tap on the same element only takes the selection back; on another one it tries the
    // two together.
    if (selected.get() != &image)
        table.tryReaction(selected.get(), dragSource.get());
    deselect();
}

// To where it was taken up, in its own size.
void ElementDragLandscape::flyHome()
{
    clearHighlight();
    const ofRectangle copy = dragCopy->getRect();
    const float width = copy.width / liftedScale, height = copy.height / liftedScale;
    // Undoes the growth about the centre: a copy 130 wide shrinks to 100 and ends 15 to the right
    // of copyOrigin.
    const ofRectangle home = {copyOrigin.x + (copy.width - width) / 2, copyOrigin.y + (copy.height - height) / 2, width,
                              height};
    const double flightTime = 200;
    effects.addNamedEffector(rectangleEffect(dragCopy.get(), copy, home, flightTime), flightHome);
    isFlyingHome = true;
}

void ElementDragLandscape::landIfHome()
{
    if (!isFlyingHome || effects.findByName(flightHome))
        return;
    endDrag();
    layer.setVisible(false);
}

// Can be called without a drag too, as press() may do. Whether the layer stays visible is left to
// the caller.
void ElementDragLandscape::endDrag()
{
    clearHighlight();
    // Goes before the copy is removed, since the flight's effect works on that copy.
    effects.removeByName(flightHome);
    isFlyingHome = false;
    if (dragCopy)
    {
        layer.removeChild(dragCopy.get());
        sendEvent("event_element_drag", &table);
    }
    if (dragSource)
        dragSource->setVisible(true);
    dragSource = nullptr;
}

void ElementDragLandscape::cancel()
{
    sendEvent("event_element_up", &table, dragCopy.get());
    endDrag();
    layer.setVisible(false);
}

void ElementDragLandscape::highlight(BaseElementImage* image)
{
    if (image == highlightTarget.get())
        return;
    if (highlightTarget)
    {
        highlightTarget->setScale(1);
        // The selected element keeps its mark when it stops being the target.
        highlightTarget->setSelected(highlightTarget.get() == selected.get());
    }
    highlightTarget = image;
    if (image)
    {
        image->setScale(liftedScale);
        image->setSelected(true);
    }
}

// Selection

void ElementDragLandscape::select(BaseElementImage& image)
{
    deselect();
    selected = &image;
    image.setSelected(true);
    const ofPoint centre = image.getBounds().getCenter();
    effects.addNamedEffector(std::make_unique<EffectorImageRotateSin>(centre, &image, 10, 5), "selection");
    sendEvent("event_element_selected", &table, &image);
}

void ElementDragLandscape::deselect()
{
    // The swinging has to go first, or it could turn the image again after it was set upright.
    effects.removeByName("selection");
    if (selected)
    {
        selected->setSelected(false);
        setRotation(*selected, 0);
    }
    selected = nullptr;
    sendEvent("event_element_selected", &table);
}

void ElementDragLandscape::shake(BaseElementImage& first, BaseElementImage& second)
{
    const auto shakeOne = [this](BaseElementImage& image, float width, const std::string& name)
    {
        const ofPoint speed = {15, 0, 0}, limit = {4, 0, 0};
        effects.addNamedEffector(std::make_unique<EffectorWidgetMoveSin>(&image, speed, ofPoint{width, 0, 0}, limit),
                                 name);
    };
    shakeOne(first, 5, "wrong_1");
    shakeOne(second, -5, "wrong_2");
}

// Icons come and go with their panes

void ElementDragLandscape::forgetElementsOf(Widget& pane)
{
    const auto liesInPane = [&](const WidgetPointer<BaseElementImage>& image)
    { return image && findCommonAncestor(image.get(), &pane) == &pane; };
    // Each of these calls still changes the icon, so the icons must exist until this is done.
    if (liesInPane(highlightTarget))
        clearHighlight();
    if (liesInPane(dragSource))
        endDrag();
    if (liesInPane(selected))
        deselect();
}

void ElementDragLandscape::clearTransientState()
{
    // Only lets go of the pointers: no event is sent, and neither the effects nor the children of
    // the layer are touched.
    dragSource = nullptr;
    dragCopy = nullptr;
    selected = nullptr;
    highlightTarget = nullptr;
}

// How the player takes elements up, drops and taps them.
#include "core/Application.h"
#include "core/Config.h"
#include "core/JEvent.h"
#include "game/state/GameFlow.h"
#include "game/widgets/AlphabetWidget.h"
#include "game/widgets/ElementImage.h"
#include "media/sound/SoundManager.h"
#include "playfield/ReactionAttempt.h"
#include "playfield/landscape/BaseGroupLandscapeGameWidget.h"
#include "playfield/landscape/BaseGroupLandscapeWidgetElements.h"
#include "playfield/landscape/PaneEffects.h"
#include "ui/WidgetTree.h"
#include "ui/animation/EffectorImage.h"
#include "ui/animation/WidgetEffectors.h"

#include <cfloat>
#include <cmath>

static constexpr float liftedScale = 1.3f;      // of the dragged copy, and of what it would fall on
static constexpr float neededOverlap = 0.3f;    // part of an element that the copy has to cover
// landIfHome takes it as the landing when no effect of this name is left.
static const char* const flightHome = "home";

// Elements locked by time can be woken up, but not combined.
static bool isReady(const BaseElementImage& image)
{
    // An image without info counts as ready.
    const Game::ElementInfo* info = image.getElementInfo();
    return !info || info->unlockTime <= 0;
}

static void setRotation(Widget& widget, float degrees)
{
    widget.transform.setRotation(normalizeAngle(degrees));
}

void BaseGroupLandscapeGameWidget::onElementPressed(BaseElementImage* image, const ofPoint& point)
{
    // Ends an earlier drag or a flight home that is still under way, so that there is one copy at
    // most and its source is visible again.
    endDrag();
    if (!isReady(*image))
        return;
    // A selected element sways; it is set straight before startDrag takes its corner.
    if (image == selectedElement.get())
        setRotation(*image, 0);
    for (const char* shaking : {"wrong_1", "wrong_2"})
        if (Effector* effect = effects.findByName(shaking))
        {
            // Running the shake to its end first matters: removed halfway, it would leave the
            // image off its place, and startDrag would take that for the origin.
            effect->update(1000);    // back to its place
            effects.removeByName(shaking);
        }

    startDrag(image, point);
    playSoundIfEnabled("element_click");
    sendJsonEvent("e_user_interaction", this);
    sendEvent("event_element_down", this, dragCopy.get());
}

void BaseGroupLandscapeGameWidget::startDrag(BaseElementImage* image, const ofPoint& point)
{
    const Game::ElementInfo* info = image->getElementInfo();
    auto copy = info ? std::make_unique<ElementImage>(info, "drag")
                     : std::make_unique<ElementImage>(image->getElementName(), "drag");
    const float width = image->getBounds().width, height = image->getBounds().height;
    // Half of the growth goes to each side, so the centre stays put: an image of 100 by 100 gets a
    // copy of 130 by 130 whose corner lies 15 further left and up.
    const ofPoint growth = {width * (liftedScale - 1) / 2, height * (liftedScale - 1) / 2, 0};
    copyOrigin = convertPointToWidget({}, image, &dragLayer) - growth;
    copy->setRect({copyOrigin.x, copyOrigin.y, width * liftedScale, height * liftedScale});
    dragCopy = dragLayer.adopt(std::move(copy), 0);
    dragLayer.setVisible(true);

    pressPoint = point;
    dragSource = image;
    // Hidden only now that its bounds and corner have been read. endDrag shows it again.
    image->setVisible(false);
}

// To where it was taken up, in its own size.
void BaseGroupLandscapeGameWidget::flyHome()
{
    clearHighlight();
    // Undoes the growth: a copy 130 wide shrinks to 100, and its corner ends 15 inside copyOrigin,
    // just where the source has its own. The copy must exist here. It and the hidden source stay
    // as they are until landIfHome ends the drag.
    const ofRectangle copy = dragCopy->getRect();
    const float width = copy.width / liftedScale, height = copy.height / liftedScale;
    const ofRectangle home = {copyOrigin.x + (copy.width - width) / 2, copyOrigin.y + (copy.height - height) / 2, width,
                              height};
    const double flightTime = 200;
    effects.addNamedEffector(rectangleEffect(dragCopy.get(), copy, home, flightTime), flightHome);
    isFlyingHome = true;
}

void BaseGroupLandscapeGameWidget::landIfHome()
{
    // The flag tells a finished flight from none at all, as in both cases no effect is found.
    if (!isFlyingHome || effects.findByName(flightHome))
        return;
    endDrag();
    dragLayer.setVisible(false);
}

void BaseGroupLandscapeGameWidget::endDrag()
{
    // May be called when nothing is dragged; then it sends no drag event. The flight is removed
    // before the copy that it moves. The layer stays visible here: landIfHome, onElementReleased
    // and resetTouches hide it after the call.
    clearHighlight();
    effects.removeByName(flightHome);
    isFlyingHome = false;
    if (dragCopy)
    {
        dragLayer.removeChild(dragCopy.get());
        // Without a copy as its argument the event tells that the drag is over.
        sendEvent("event_element_drag", this);
    }
    if (dragSource)
        dragSource->setVisible(true);
    dragSource = nullptr;
}

void BaseGroupLandscapeGameWidget::onElementDragged(BaseElementImage*, const ofPoint& point)
{
    if (!dragCopy)
        return;
    // Measured from the press and not from the last move, so that errors don't add up.
    const ofPoint way = point - pressPoint;
    dragCopy->setPosition(copyOrigin + way);
    if (std::hypot(way.x, way.y) > FLT_EPSILON)
        sendEvent("event_element_drag", this, dragCopy.get());

    float overlap = 0;
    BaseElementImage* target = findTarget(overlap);
    // Exactly 0.3 isn't enough yet. Passing null takes the highlight from the last target.
    highlight(overlap > neededOverlap ? target : nullptr);
}

BaseElementImage* BaseGroupLandscapeGameWidget::findTarget(float& overlap)
{
    // The first side with a hit wins, and searches are asked only if no open group has one. A side
    // with elements is expected to have a pane as well.
    for (const SidePane& side : sides)
        if (side.elements && side.elements->isVisible() && side.pane->isPaneOpen("game"))
            if (BaseElementImage* target = side.elements->findElementUnder(dragCopy.get(), overlap))
                return target;
    for (const SidePane& side : sides)
        if (const AlphabetWidget* search = getOpenSearch(side))
            if (BaseElementImage* target = search->findItemUnder(*dragCopy, &overlap))
                return target;
    return nullptr;
}

AlphabetWidget* BaseGroupLandscapeGameWidget::getOpenSearch(const SidePane& side)
{
    const bool isOpen = side.pane && side.pane->isPaneOpen("search_panel");
    Widget* const pane = isOpen ? side.pane->getPane("search_panel") : nullptr;
    return pane ? pane->findChildOf<AlphabetWidget>("search") : nullptr;
}

void BaseGroupLandscapeGameWidget::highlight(BaseElementImage* image)
{
    if (image == highlightTarget.get())
        return;
    // The old target shrinks back, but keeps its selected look if it is the selected element.
    if (highlightTarget)
    {
        highlightTarget->setScale(1);
        highlightTarget->setSelected(highlightTarget.get() == selectedElement.get());
    }
    highlightTarget = image;
    if (image)
    {
        image->setScale(liftedScale);
        image->setSelected(true);
    }
}

void BaseGroupLandscapeGameWidget::onElementReleased(BaseElementImage* image, const ofPoint& point)
{
    sendEvent("event_element_up", this, dragCopy.get());
    // The order of the cases matters. Locked elements come first: they are offered a ghost and
    // never combined. Then comes a drop on a target. Without a target, a way shorter than the
    // copy's width is a tap: with a copy 130 wide, a release 100 away still taps, one 130 away
    // flies home.
    const ofPoint way = point - pressPoint;
    if (!isReady(*image))
        ghostOffer.offer(image->getElementName());
    else if (highlightTarget && !isReady(*highlightTarget))
        ghostOffer.offer(highlightTarget->getElementName());
    else if (highlightTarget)
    {
        const bool reacts = tryReaction(highlightTarget.get(), dragSource.get());
        deselect();
        // The reaction may already have ended the drag, so the copy is checked again. The return
        // skips endDrag, which would remove the copy before its flight.
        if (!reacts && dragCopy)
            return flyHome();
    }
    else if (dragCopy && std::hypot(way.x, way.y) < dragCopy->getBounds().width)
        tap(image);
    else if (dragCopy)
        return flyHome();

    endDrag();
    dragLayer.setVisible(false);
}

void BaseGroupLandscapeGameWidget::tap(BaseElementImage* image)
{
    // The first tap selects, or opens the group if it was made in a search. The second one tries a
    // reaction with the selection, unless it hits the same element, and ends the selection either
    // way.
    if (!selectedElement)
    {
        if (!openFoundElement())
            selectElement(dragSource.get());
        // Going on to deselect would undo the selection just made.
        return;
    }
    if (selectedElement.get() != image)
        tryReaction(selectedElement.get(), dragSource.get());
    deselect();
}

// From a search the tap leads to the element's group. False when it was tapped elsewhere.
bool BaseGroupLandscapeGameWidget::openFoundElement()
{
    // Fetched before the group opens, since the tapped image may be gone afterwards.
    const Game::ElementInfo* const info = dragSource ? dragSource->getElementInfo() : nullptr;
    for (const int side : {Left, Right})
    {
        AlphabetWidget* const search = getOpenSearch(sides[side]);
        if (!info || !search || findCommonAncestor(dragSource.get(), search) != search)
            continue;
        openGroupAtOnce(side, info->group);
        queueElementSelection(info->name, side);
        return true;
    }
    return false;
}

void BaseGroupLandscapeGameWidget::resetTouches()
{
    // Sent before endDrag, while the copy can still go along. There is no flight home here; the
    // source reappears at once.
    sendEvent("event_element_up", this, dragCopy.get());
    endDrag();
    dragLayer.setVisible(false);
    Widget::resetTouches();
}

// A box that opens during a drag takes the pointer, so the release is never heard.
void BaseGroupLandscapeGameWidget::touchCancelled(const ofPoint& point)
{
    Widget::touchCancelled(point);
    if (dragSource)
        resetTouches();
}

void BaseGroupLandscapeGameWidget::forgetElementsOf(Widget& pane)
{
    // Only what lies in this pane is dropped, so a drag that began on the other side goes on when
    // this one is rebuilt.
    const auto liesInPane = [&](const WidgetPointer<BaseElementImage>& image)
    { return image && findCommonAncestor(image.get(), &pane) == &pane; };
    if (liesInPane(highlightTarget))
        clearHighlight();
    if (liesInPane(dragSource))
        endDrag();
    if (liesInPane(selectedElement))
        deselect();
}

void BaseGroupLandscapeGameWidget::clearTransientState()
{
    // Only forgets the pointers: unlike endDrag and deselect it sends no events, removes no
    // effects and leaves the images as they look.
    dragSource = nullptr;
    dragCopy = nullptr;
    selectedElement = nullptr;
    highlightTarget = nullptr;
}

// Selection

void BaseGroupLandscapeGameWidget::selectElement(BaseElementImage* image)
{
    // Ends the swaying of the previous element, so that one effect named "selection" exists at a
    // time. Listeners hear of an empty selection first and then of the new one.
    deselect();
    if (!image)
        return;
    selectedElement = image;
    image->setSelected(true);
    const ofPoint centre = image->getBounds().getCenter();
    effects.addNamedEffector(std::make_unique<EffectorImageRotateSin>(centre, image, 10, 5), "selection");
    for (const int side : {Left, Right})
        if (sides[side].elements && findCommonAncestor(image, sides[side].elements) == sides[side].elements)
            selectionSide = side;
    sendEvent("event_element_selected", this, image);
}

void BaseGroupLandscapeGameWidget::deselect()
{
    // The effect goes first, or it would turn the image again after it was set straight.
    effects.removeByName("selection");
    if (selectedElement)
    {
        selectedElement->setSelected(false);
        setRotation(*selectedElement, 0);
    }
    selectedElement = nullptr;
    // Sent even if nothing was selected.
    sendEvent("event_element_selected", this);
}

// Reactions

bool BaseGroupLandscapeGameWidget::tryReaction(BaseElementImage* first, BaseElementImage* second)
{
    if (!first || !second)
        return false;
    const auto describe = [](BaseElementImage& image)
    {
        const ofPoint corner = convertPointFromWidget({}, nullptr, &image);
        const ofRectangle& size = image.getBounds();
        return ReactionMessage::Element{image.getElementName(), {corner.x, corner.y, size.width, size.height}};
    };
    const Config* config = Application::instance()->getConfig();
    const int manaForGroup = config->getSignedInt("initgame_params_new_group_reward");
    const AttemptOutcome outcome = attemptReaction(describe(*first), describe(*second), this, manaForGroup);

    // On any outcome but Reaction the caller gets false, and onElementReleased then sends the copy
    // home.
    if (outcome == AttemptOutcome::NoReaction)
    {
        // The opposite signs make the two images swing against each other.
        shake(first, "1", 14);
        shake(second, "2", -14);
    }
    else if (outcome == AttemptOutcome::NoLight)
    {
        inputBlocker.removeFromParent();
        closeAllGroups();
    }
    return outcome == AttemptOutcome::Reaction;
}

void BaseGroupLandscapeGameWidget::shake(BaseElementImage* image, const std::string& number, float width)
{
    const ofPoint speed = {15, 0, 0}, limit = {8, 0, 0};
    // onElementPressed looks for these names, "wrong_1" and "wrong_2", to stop the shaking.
    effects.addNamedEffector(std::make_unique<EffectorWidgetMoveSin>(image, speed, ofPoint{width, 0, 0}, limit),
                             "wrong_" + number);
}

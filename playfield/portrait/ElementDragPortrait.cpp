/*
 * Turns a press, moves and a release into either a tap that selects an element or an attempt to
 * make two elements react. The pressed image stays in its place while a copy follows the pointer,
 * and after a release without a reaction that same copy flies home. update() advances the clocks,
 * the wobble and the flight; the draw methods read what it left. move() and release() use the copy
 * unchecked, so they need a drag that press() has begun, which isDragging() tells.
 */
#include "playfield/portrait/ElementDragPortrait.h"

#include "core/JEvent.h"
#include "core/Random.h"
#include "game/state/GameFlow.h"
#include "game/widgets/ElementImage.h"
#include "media/sound/SoundManager.h"
#include "playfield/ReactionAttempt.h"

#include <algorithm>
#include <cmath>

static bool isReady(const std::string& element)
{
    // Without a current game no element counts as ready, so a press then leads to the offer
    // instead of a drag.
    const Game* game = gameFlow()->getCurrentGame();
    return game && game->isElementReady(element);
}

void ElementDragPortrait::reset()
{
    // The images aren't touched here, unlike in clearSelectedElement(), which also turns the
    // picture upright. shakeClock may keep its value, since an empty list shakes nothing.
    dragged = dropTarget = selected = {};
    flight.reset();
    shaking.clear();
    clock = 0;
}

void ElementDragPortrait::update(double elapsedMs)
{
    clock += elapsedMs;
    shakeClock += elapsedMs;
    wobbleSelectedElement();
    flyHome(elapsedMs);
}

// Press, move, release

bool ElementDragPortrait::press(const ofPoint& point)
{
    const Tile tile = stage.hitTestElement(point);
    // A second press during a drag is refused, because there is one copy for both.
    if (!tile || dragged)
        return false;
    if (!isReady(tile.element))
        ghostOffer.offer(tile.element);
    else if (stage.findGroup(point).empty())
    {
        onElementPressedPortrait(tile, point);
        sendEvent("event_element_down", &screen, dragCopy.get());
    }
    // True even when no drag has begun, as for an element that isn't ready or a point where a
    // group is found.
    return true;
}

void ElementDragPortrait::onElementPressedPortrait(const Tile& tile, const ofPoint& point)
{
    const ElementImage* image = stage.getImage(tile);
    // Drag and flight share dragCopy. A flight still under way would pull the new copy towards the
    // old home.
    flight.reset();
    dragged = tile;
    dragCopy = std::make_unique<ElementImage>(image->getElementInfo());
    dragCopy->willAppear();
    dragCopy->setRect(image->getRect());
    dragCopy->setAlpha(image->getAlpha());
    dragCopy->setScale(1.2f);
    // Keeps the copy from jumping to the pointer: pressed at x 130 with the image at 100, the
    // offset is -30, so a move to 150 puts the copy at 120.
    grabOffset = image->getPosition() - point;
    sendJsonEvent("e_user_interaction", &screen);
}

void ElementDragPortrait::move(const ofPoint& point)
{
    dragCopy->setPosition(point + grabOffset);
    dropTarget = stage.hitTestElement(dragCopy->getRect().getCenter());
    sendEvent("event_element_drag", &screen, dragCopy.get());
}

void ElementDragPortrait::release()
{
    // The flight has to take its home from `dragged` before cancel() empties it. A tap also gets
    // here, as drop() returns false for it.
    if (!drop())
        flight = {dragged, {dragCopy->getRect(), dragCopy->transform.getScale().x, 1}, 0};
    sendEvent("event_element_up", &screen, dragCopy.get());
    cancel();
}

// Ends the flight after 200 ms, or at once when the home image is gone. The target is read anew in
// each step, so the copy follows a home that moves.
void ElementDragPortrait::flyHome(double elapsedMs)
{
    const double duration = 200;
    const ElementImage* home = flight ? stage.getImage(flight->home) : nullptr;
    if (!home || (flight->elapsed += elapsedMs) >= duration)
        return flight.reset();
    // A quarter of a sine wave: fast at first, then slowing down. After 100 of 200 ms the copy has
    // covered about 0.71 of the way.
    const float way = static_cast<float>(std::sin(flight->elapsed / duration * pi / 2));
    applyPlacement(*dragCopy, lerpPlacement(flight->start, {home->getRect(), 1, 1}, way));
}

void ElementDragPortrait::cancel()
{
    dragged = dropTarget = {};
}

bool ElementDragPortrait::drop()
{
    sendEvent("event_group_layout_changed", &screen);
    // Tested again instead of using dropTarget, which move() alone fills: a press without a move
    // leaves it empty.
    const Tile target = stage.hitTestElement(dragCopy->getRect().getCenter());
    if (!target)
        return false;

    // A copy, as the attempt gets its tiles by reference and the selection may be emptied on the
    // way.
    const Tile formerSelection = selected;
    bool reacts = false;
    // When the centre of the copy is still over its own element, the release counts as a tap. It
    // selects or deselects, unless another element was selected before; then these two are tried
    // together.
    if (!isReady(target.element))
        ghostOffer.offer(target.element);
    else if (target != dragged)
        reacts = tryReactionPortrait(target, dragged);
    else if (!formerSelection || formerSelection == dragged)
        return onElementClickPortrait(dragged), false;
    else
        reacts = tryReactionPortrait(dragged, formerSelection);
    clearSelectedElement();
    return reacts;
}

// Selection and reactions

void ElementDragPortrait::onElementClickPortrait(const Tile& tile)
{
    sendJsonEvent("e_user_interaction", &screen);
    // A tap on the selected element takes the selection back; one on another element moves it
    // there.
    if (tile == selected)
        clearSelectedElement();
    else
        selectElement(tile);
    playSoundIfEnabled("element_click");
}

void ElementDragPortrait::selectElement(const Tile& tile)
{
    clearSelectedElement();
    selected = tile;
}

void ElementDragPortrait::clearSelectedElement()
{
    // Must come before `selected` is emptied: the wobble stops with the selection and would leave
    // the image tilted at its last angle.
    if (ElementImage* image = stage.getImage(selected))
        image->transform.setRotation(0);
    selected = {};
}

void ElementDragPortrait::clearSelectedElement(Side side)
{
    if (selected.side == side)
        clearSelectedElement();
}

void ElementDragPortrait::wobbleSelectedElement()
{
    if (ElementImage* image = stage.getImage(selected))
    {
        // 18 pi per second makes nine swings a second, each up to 5 to either side.
        const float seconds = static_cast<float>(clock / 1000);
        image->transform.setRotation(normalizeAngle(5 * std::sin(seconds * 18 * pi)));
    }
}

bool ElementDragPortrait::tryReactionPortrait(const Tile& first, const Tile& second)
{
    const ElementImage *firstImage = stage.getImage(first), *secondImage = stage.getImage(second);
    // Comes before the check for missing images, so that an earlier shake ends even if no attempt
    // is made.
    shaking.clear();
    if (!firstImage || !secondImage)
        return false;
    const AttemptOutcome outcome =
        attemptReaction({first.element, firstImage->getRect()}, {second.element, secondImage->getRect()}, &screen);
    // Other outcomes than Reaction return false too, but this one alone starts the shaking. Random
    // phases keep the two elements from swinging in step.
    if (outcome == AttemptOutcome::NoReaction)
    {
        for (const Tile& tile : {first, second})
            shaking.push_back({tile, randomFloat(0, 2 * pi)});
        shakeClock = 0;
    }
    return outcome == AttemptOutcome::Reaction;
}

// Drawing

// An element fades under its dragged copy, grows under another one, and shakes after a miss.
void ElementDragPortrait::drawElement(ElementImage& image, const Tile& tile)
{
    // The changes below last for one drawing. They are undone at the end, so that they don't add
    // up from frame to frame or disturb the placement.
    const float alpha = image.getAlpha();
    const ofPoint scale = image.transform.getScale(), position = image.getPosition();
    if (tile == dragged || (flight && tile == flight->home))
    {
        const ofPoint way = dragCopy->getRect().getCenter() - image.getRect().getCenter();
        const float area = image.getRect().width * image.getRect().height;
        // Squared distance over area: for an image of 100 by 100, a copy 50 away gives 2500 /
        // 10000 = 0.25, and from 100 on it is fully opaque.
        image.setAlpha(std::min((way.x * way.x + way.y * way.y) / area, 1.0f));
    }
    else if (tile == dropTarget)
        image.setScale(1.2f);
    else if (const double duration = 500; shakeClock < duration)
        for (const Shake& shake : shaking)
            if (shake.tile == tile)
            {
                // Five swings in 500 ms, each up to 3 to either side of the stored position.
                const float swing = static_cast<float>(shakeClock / duration) * 10 * pi - shake.phase;
                image.setPositionXY(position.x + 3 * std::sin(swing), position.y);
            }
    image.draw();
    image.setAlpha(alpha);
    image.transform.setScale(scale);
    image.setPosition(position);
}

void ElementDragPortrait::drawCopy()
{
    // The copy is kept after its use, so its existence doesn't tell whether it should be seen.
    if (dragged || flight)
        dragCopy->draw();
}

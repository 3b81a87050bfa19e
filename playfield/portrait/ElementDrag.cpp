/*
 * Turns touches on the portrait table into drags, reactions, selections and opened or closed
 * groups, and draws the result. A press on a ready element creates a copy that follows the finger
 * while the element itself stays in its panel. The release decides by what lies under the copy, so
 * a tap is simply a drag that ends on its own element. The tiles dragged, dropTarget and selected
 * carry the state between touches and drawing; they hold names rather than images and are looked
 * up anew when needed.
 */
#include "core/Application.h"
#include "core/JEvent.h"
#include "core/Random.h"
#include "game/state/GameFlow.h"
#include "game/widgets/ElementImage.h"
#include "media/sound/SoundManager.h"
#include "playfield/ReactionAttempt.h"
#include "playfield/portrait/LayoutGroups.h"

#include <algorithm>
#include <cmath>

static bool isReady(const std::string& element)
{
    const Game* game = gameFlow()->getCurrentGame();
    return game && game->isElementReady(element);
}

// What lies where

LayoutGroups::Tile LayoutGroups::hitTestElement(const ofPoint& point) const
{
    // The left panel is asked first and wins where both would match.
    for (const Side side : {LeftSide, RightSide})
        if (const ElementImage* image = panels[side].findAt(point))
            return {side, image->getElementName()};
    return {};
}

ElementImage* LayoutGroups::getImage(const Tile& tile) const
{
    return tile ? panels[tile.side].find(tile.element) : nullptr;
}

std::string LayoutGroups::findGroup(const ofPoint& point) const
{
    for (const auto& [group, image] : overview)
        if (image->getRect().inside(point))
            return group;
    return "";
}

// Press, move, release

bool LayoutGroups::touchDown(const ofPoint& point)
{
    if (isMoving())
        return false;
    if (Layout::touchDown(point))
        return true;
    const Tile tile = hitTestElement(point);
    // While one element is held, a second press picks up nothing.
    if (!tile || dragged)
        return false;
    if (!isReady(tile.element))
        ghostOffer.offer(tile.element);
    else if (findGroup(point).empty())
    {
        onElementPressedPortrait(tile, point);
        sendEvent("event_element_down", this, dragCopy.get());
    }
    return true;
}

void LayoutGroups::onElementPressedPortrait(const Tile& tile, const ofPoint& point)
{
    // Not checked for null: touchDown passes a tile that hitTestElement has just found.
    const ElementImage* image = getImage(tile);
    dragged = tile;
    dragCopy = std::make_unique<ElementImage>(image->getElementInfo());
    dragCopy->willAppear();
    dragCopy->setRect(image->getRect());
    dragCopy->setAlpha(image->getAlpha());
    dragCopy->setScale(1.2f);
    // An element at 100 pressed at 130 gives -30; with the finger at 200 the copy then stands at
    // 170 and does not jump to the finger.
    grabOffset = image->getPosition() - point;
    sendJsonEvent("e_user_interaction", this);
}

bool LayoutGroups::touchMoved(const ofPoint& point)
{
    if (isMoving())
        return false;
    const bool taken = Layout::touchMoved(point);
    if (!dragged)
    {
        hoveredGroup = findGroup(point);
        return taken;
    }
    dragCopy->setPosition(point + grabOffset);
    // The centre of the copy counts, not the finger; drop uses the same point, so the element that
    // grows is the one that will be met.
    dropTarget = hitTestElement(dragCopy->getRect().getCenter());
    sendEvent("event_element_drag", this, dragCopy.get());
    return taken;
}

bool LayoutGroups::touchUp(const ofPoint& point)
{
    hoveredGroup.clear();
    if (isMoving())
        return false;
    // Noted before the hints are hidden, because the touch that ends them must not also drop an
    // element or open a group.
    const bool endsHints = showsHints();
    const bool taken = Layout::touchUp(point);
    if (endsHints)
        hideHints();
    if (taken || endsHints)
        return true;

    if (dragged)
    {
        drop();
        sendEvent("event_element_up", this, dragCopy.get());
        // Cleared only after drop and the event, which still need the tile and its copy.
        dragged = dropTarget = {};
    }
    else if (const std::string group = findGroup(point); !group.empty())
        onGroupTapped(group, point.x - arranger.field.x < arranger.field.width / 2);
    else
        for (const Side side : {LeftSide, RightSide})
            if (panels[side].isOpen() && panels[side].header.getRect().inside(point))
            {
                tapHeader(side);
                break;
            }
    return false;
}

void LayoutGroups::touchCancelled(const ofPoint& point)
{
    Layout::touchCancelled(point);
    hoveredGroup.clear();
    dragged = dropTarget = {};
}

void LayoutGroups::drop()
{
    sendEvent("event_group_layout_changed", this);
    const Tile target = hitTestElement(dragCopy->getRect().getCenter());
    if (!target)
        return;

    // Released on itself, an element is clicked if nothing else was selected, and otherwise reacts
    // with the selection: with Fire selected, a tap on Earth tries the two. Released on another,
    // it reacts with that one.
    const Tile formerSelection = selected;
    if (!isReady(target.element))
        ghostOffer.offer(target.element);
    else if (target != dragged)
        tryReactionPortrait(target, dragged);
    else if (!formerSelection || formerSelection == dragged)
        return onElementClickPortrait(dragged);
    else
        tryReactionPortrait(dragged, formerSelection);
    clearSelectedElement();
}

// Groups

void LayoutGroups::onGroupTapped(const std::string& group, bool inLeftHalf)
{
    sendJsonEvent("e_user_interaction", this);
    if (Game* game = gameFlow()->getCurrentGame())
        game->lookAtGroup(group);
    // With one side open, the new group goes to the other side, whichever half was tapped.
    if (state == Overview)
        openGroup(inLeftHalf ? LeftSide : RightSide, group);
    else if (state == LeftOpen || state == RightOpen)
        openSecondGroup(state == LeftOpen ? RightSide : LeftSide, group);
    playSoundIfEnabled("group_open");
}

void LayoutGroups::tapHeader(Side side)
{
    sendJsonEvent("e_user_interaction", this);
    if (state == BothOpen)
        closeOneOfTwo(side);
    else
        closeGroup(side);
    playSoundIfEnabled("group_close");
}

// Selection and reactions

void LayoutGroups::onElementClickPortrait(const Tile& tile)
{
    sendJsonEvent("e_user_interaction", this);
    if (tile == selected)
        clearSelectedElement();
    else
        selectElement(tile);
    playSoundIfEnabled("element_click");
}

void LayoutGroups::selectElement(const Tile& tile)
{
    // Clearing first turns the former element upright again; otherwise it would stay tilted where
    // the wobble left it.
    clearSelectedElement();
    selected = tile;
}

void LayoutGroups::clearSelectedElement()
{
    if (ElementImage* image = getImage(selected))
        image->transform.setRotation(0);
    selected = {};
}

void LayoutGroups::wobbleSelectedElement()
{
    if (ElementImage* image = getImage(selected))
    {
        const float seconds = static_cast<float>(clock / 1000);
        // The sine runs through 18 pi in a second, which makes nine full swings of 5 to either
        // side.
        image->transform.setRotation(normalizeAngle(5 * std::sin(seconds * 18 * pi)));
    }
}

void LayoutGroups::tryReactionPortrait(const Tile& first, const Tile& second)
{
    const ElementImage *firstImage = getImage(first), *secondImage = getImage(second);
    // Emptied before anything can return, so a new try also ends the shaking from the last one.
    shaking.clear();
    if (!firstImage || !secondImage)
        return;
    const AttemptOutcome outcome =
        attemptReaction({first.element, firstImage->getRect()}, {second.element, secondImage->getRect()}, this);
    if (outcome != AttemptOutcome::NoReaction)
        return;
    for (const Tile& tile : {first, second})
        shaking.push_back({tile, randomFloat(0, 2 * pi)});
    shakeClock = 0;
}

// Drawing

void LayoutGroups::drawGroups()
{
    // The order sets what covers what: panels first, the overview above them and the dragged copy
    // on top.
    wobbleSelectedElement();
    drawPanel(LeftSide);
    drawPanel(RightSide);
    for (const auto& [group, image] : overview)
        image->draw();
    if (dragged)
        dragCopy->draw();
}

void LayoutGroups::drawPanel(Side side)
{
    GroupPanel& panel = panels[side];
    if (!panel.isOpen())
        return;
    panel.header.draw();
    for (const auto& image : panel.getElements())
        drawElement(*image, {side, image->getElementName()});
}

// An element fades under its dragged copy, grows under another one, and shakes after a miss.
void LayoutGroups::drawElement(ElementImage& image, const Tile& tile)
{
    // Alpha, scale and position are changed for this one drawing and put back below, so that hit
    // tests and the next frame start from the real values.
    const float alpha = image.getAlpha();
    const ofPoint scale = image.transform.getScale(), position = image.getPosition();
    if (tile == dragged)
    {
        const ofPoint way = dragCopy->getRect().getCenter() - image.getRect().getCenter();
        const float area = image.getRect().width * image.getRect().height;
        // For an element of 100 by 100, a copy 50 away gives 2500 / 10000, an alpha of 0.25; from
        // 100 away it is fully visible.
        image.setAlpha(std::min((way.x * way.x + way.y * way.y) / area, 1.0f));
    }
    else if (tile == dropTarget)
        image.setScale(1.2f);
    else if (const double duration = 500; shakeClock < duration)
        for (const Shake& shake : shaking)
            if (shake.tile == tile)
            {
                // Five full swings fit into the 500 of the duration, each 3 to either side.
                const float swing = static_cast<float>(shakeClock / duration) * 10 * pi - shake.phase;
                image.setPositionXY(position.x + 3 * std::sin(swing), position.y);
            }
    image.draw();
    image.setAlpha(alpha);
    image.transform.setScale(scale);
    image.setPosition(position);
}

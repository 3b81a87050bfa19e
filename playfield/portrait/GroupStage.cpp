/*
 * Keeps the pictures of the overview and of the two side panels, and moves them from one scene to
 * another. show builds the pictures of a scene and drops a running movement; move shows the first
 * scene and then keeps both, so that update can blend them frame by frame. The end of a movement
 * is reported but the movement stays, so the caller has to show or move on, or call stop, or the
 * end is reported again in the next frame.
 */
#include "playfield/portrait/GroupStage.h"

#include "game/state/GameFlow.h"
#include "game/widgets/ElementImage.h"

#include <algorithm>
#include <utility>

void GroupStage::show(const GroupScene& scene)
{
    movement.reset();
    const Game* game = gameFlow()->getCurrentGame();
    // Without a game the former pictures stay, though the movement is already gone.
    if (!game)
        return;
    overview.clear();
    for (const auto& [group, placement] : scene.overview)
    {
        auto& image = overview[group] = std::make_unique<GroupImage>(group);
        image->showHalo = true;
        image->willAppear();
        image->update(0);
        applyPlacement(*image, placement);
    }
    for (const Side side : {LeftSide, RightSide})
        panels[side].show(side, scene.panels[side], *game);
}

void GroupStage::move(GroupScene from, GroupScene to, double duration)
{
    // show clears the movement, so it has to come before the new one is set, and it reads the
    // first scene before that is moved away.
    show(from);
    movement = {std::move(from), std::move(to), 0, duration};
}

void GroupStage::appear()
{
    for (GroupPanel& panel : panels)
        if (panel.isOpen())
            panel.appear();
}

void GroupStage::disappear()
{
    for (const auto& [group, image] : overview)
        image->didDisappear();
    for (GroupPanel& panel : panels)
        panel.disappear();
}

// Frames

bool GroupStage::update(double elapsedMs)
{
    for (const auto& [group, image] : overview)
        image->update(elapsedMs);
    for (GroupPanel& panel : panels)
        panel.update(elapsedMs);
    if (!movement)
    {
        growHoveredGroup(elapsedMs);
        return false;
    }

    auto& [from, to, elapsed, duration] = *movement;
    elapsed += elapsedMs;
    // At 50 of 200 ms this is 0.25. A duration of 0 gives 1 at once, with no division by zero.
    const float t = elapsed < duration ? static_cast<float>(elapsed / duration) : 1;
    // The pictures were made from the first scene. A group without a place in the last one stays
    // where it is until the next scene shows.
    for (const auto& [group, image] : overview)
        if (const auto start = from.overview.find(group), goal = to.overview.find(group);
            start != from.overview.end() && goal != to.overview.end())
            applyPlacement(*image, lerpPlacement(start->second, goal->second, t));
    for (const Side side : {LeftSide, RightSide})
        panels[side].place(from.panels[side], to.panels[side], t);
    return elapsed >= duration;
}

void GroupStage::growHoveredGroup(double elapsedMs)
{
    // From 1 to 1.2 takes about 67 ms. The others shrink at the same speed, and the clamp stops
    // both.
    const float step = static_cast<float>(elapsedMs * 0.003);
    for (const auto& [group, image] : overview)
    {
        const float scale = image->transform.getScale().x + (group == hoveredGroup ? step : -step);
        image->setScale(std::clamp(scale, 1.0f, 1.2f));
    }
}

// What lies where

ElementImage* GroupStage::getImage(const Tile& tile) const
{
    return tile ? panels[tile.side].find(tile.element, tile.copy) : nullptr;
}

Tile GroupStage::getTile(Side side, const ElementImage& image) const
{
    Tile tile = {side, image.getElementName()};
    // Counts up until the panel returns this very image. If it is not there, the count stops at
    // the first copy that is missing.
    while (getImage(tile) && getImage(tile) != &image)
        ++tile.copy;
    return tile;
}

Tile GroupStage::hitTestElement(const ofPoint& point) const
{
    for (const Side side : {LeftSide, RightSide})
        if (const ElementImage* image = panels[side].findAt(point))
            return getTile(side, *image);
    return {};
}

std::string GroupStage::findGroup(const ofPoint& point) const
{
    for (const auto& [group, image] : overview)
        if (image->getRect().inside(point))
            return group;
    return "";
}

Side GroupStage::findOpenGroup(const ofPoint& point) const
{
    for (const Side side : {LeftSide, RightSide})
        if (panels[side].isOpen() && panels[side].header.getRect().inside(point))
            return side;
    return NoSide;
}

#include "core/Application.h"
#include "core/EventDispatcher.h"
#include "framework/ScreenMetrics.h"
#include "game/ElementImagesManager2.h"
#include "game/state/GameFlow.h"
#include "game/widgets/GroupImagesManager.h"
#include "playfield/portrait/LayoutGroups.h"

#include <algorithm>
#include <cmath>

// Scenes

void LayoutGroups::prepareArranger()
{
    const ScreenMetrics& metrics = ScreenMetrics::instance();
    const ofPoint groupSize = Application::instance()->getGroupImages()->getMaxSize();
    const ElementImagesManager2* icons = Application::instance()->getElementImages();
    const Widget* field = findChild("field", true);

    arranger.field = field ? field->getRect() : getBounds();
    arranger.screen = metrics.toLogicalRect(
        {0, 0, static_cast<float>(metrics.screenWidth), static_cast<float>(metrics.screenHeight)});
    arranger.groupSize = {std::trunc(groupSize.x), std::trunc(groupSize.y)};
    arranger.elementSize = {std::trunc(icons->getIconWidth()), std::trunc(icons->getIconHeight())};
    arranger.groups.clear();
    for (const auto& [name, group] : getOpenedGroups())
        arranger.groups.push_back(name);
}

std::vector<std::string> LayoutGroups::getElementNames(const std::string& group)
{
    std::vector<std::string> names;
    if (Game* game = gameFlow()->getCurrentGame())
        for (const Game::ElementInfo* element : game->getGroupElements(group, true))
            names.push_back(element->name);
    return names;
}

PanelScene LayoutGroups::arrangePanel(Side side, const std::string& group) const
{
    return arranger.arrangePanel(side, group, getElementNames(group));
}

// A state at rest, with the groups that are open now.
GroupScene LayoutGroups::arrange(State wanted) const
{
    GroupScene scene;
    if (wanted == Overview)
        scene.overview = arranger.arrangeAll();
    else if (wanted == LeftOpen)
        scene.overview = arranger.arrangeBeside(RightSide);
    else if (wanted == RightOpen)
        scene.overview = arranger.arrangeBeside(LeftSide);

    if (wanted == LeftOpen || wanted == BothOpen)
        scene.panels[LeftSide] = arrangePanel(LeftSide, panels[LeftSide].getGroupName());
    if (wanted == RightOpen || wanted == BothOpen)
        scene.panels[RightSide] = arrangePanel(RightSide, panels[RightSide].getGroupName());
    return scene;
}

// The movements

void LayoutGroups::start(GroupScene from, GroupScene to, State target)
{
    const double duration = 200;
    lastOpened = NoSide;
    show(from);
    transition = {std::move(from), std::move(to), target, clock, clock + duration};
}

void LayoutGroups::showOverview()
{
    start({arranger.arrangeOutside(startRects), {}}, arrange(Overview), Overview);
    startRects.clear();
}

void LayoutGroups::leaveOverview()
{
    start(arrange(Overview), {arranger.arrangeOutside({}), {}}, Nothing);
}

void LayoutGroups::openGroup(Side side, const std::string& group)
{
    const PanelScene open = arrangePanel(side, group);
    GroupScene from = arrange(Overview), to;
    from.panels[side] = GroupArranger::moveOut(open, side);
    to.overview = arranger.arrangeBeside(getOtherSide(side));
    to.panels[side] = open;
    start(std::move(from), std::move(to), side == LeftSide ? LeftOpen : RightOpen);
}

void LayoutGroups::openSecondGroup(Side side, const std::string& group)
{
    const PanelScene open = arrangePanel(side, group);
    GroupScene from = arrange(side == LeftSide ? RightOpen : LeftOpen);
    GroupScene to = from;
    from.panels[side] = GroupArranger::moveOut(open, side);
    to.overview = arranger.arrangeAround(side, group, open.header.rect);
    to.panels[side] = open;
    to.panels[side].header.alpha = 0;    // its picture comes from among the others
    start(std::move(from), std::move(to), BothOpen);
    lastOpened = side;
}

void LayoutGroups::closeOneOfTwo(Side side)
{
    GroupScene from = arrange(BothOpen), to = from;
    PanelScene& closing = from.panels[side];
    to.panels[side] = GroupArranger::moveOut(closing, side);
    to.overview = arranger.arrangeBeside(side);
    from.overview = arranger.arrangeAround(side, closing.group, closing.header.rect);
    closing.header.alpha = 0;
    if (selected.side == side)
        clearSelectedElement();
    start(std::move(from), std::move(to), side == LeftSide ? RightOpen : LeftOpen);
}

void LayoutGroups::closeGroup(Side side)
{
    GroupScene from = arrange(side == LeftSide ? LeftOpen : RightOpen), to = arrange(Overview);
    to.panels[side] = GroupArranger::moveOut(from.panels[side], side);
    if (selected.side == side)
        clearSelectedElement();
    start(std::move(from), std::move(to), Overview);
}

void LayoutGroups::closeBothGroups()
{
    GroupScene from = arrange(BothOpen), to = arrange(Overview);
    for (const Side side : {LeftSide, RightSide})
        to.panels[side] = GroupArranger::moveOut(from.panels[side], side);
    from.overview = arranger.arrangeAround(LeftSide, from.panels[LeftSide].group, from.panels[LeftSide].header.rect);
    clearSelectedElement();
    start(std::move(from), std::move(to), Overview);
}

// Frames

void LayoutGroups::show(const GroupScene& scene)
{
    const Game* game = gameFlow()->getCurrentGame();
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
        panels[side].show(scene.panels[side], *game);
}

void LayoutGroups::move(double elapsedMs)
{
    for (const auto& [group, image] : overview)
        image->update(elapsedMs);
    for (GroupPanel& panel : panels)
        panel.update(elapsedMs);
    if (!transition)
        return growHoveredGroup(elapsedMs);

    const auto& [from, to, target, begin, end] = *transition;
    const float t = end > begin ? static_cast<float>(std::clamp((clock - begin) / (end - begin), 0.0, 1.0)) : 1;
    for (const auto& [group, image] : overview)
        if (const auto start = from.overview.find(group), goal = to.overview.find(group);
            start != from.overview.end() && goal != to.overview.end())
            applyPlacement(*image, lerpPlacement(start->second, goal->second, t));
    for (const Side side : {LeftSide, RightSide})
        panels[side].place(from.panels[side], to.panels[side], t);
    if (clock >= end)
        finishTransition();
}

void LayoutGroups::finishTransition()
{
    sendEvent("event_group_layout_changed", this);
    const Transition finished = std::move(*transition);
    transition.reset();

    GroupScene scene = finished.to;
    state = finished.target;
    if (state != LeftOpen && state != BothOpen)
        scene.panels[LeftSide] = {};
    if (state != RightOpen && state != BothOpen)
        scene.panels[RightSide] = {};
    if (state == BothOpen || state == Nothing)
        scene.overview.clear();
    for (PanelScene& panel : scene.panels)
        panel.header.alpha = 1;
    show(scene);

    if (state == Nothing)
        Application::instance()->handleCommand("layout", {"back"});
    serveRequests();
    updateButtons();
}

void LayoutGroups::growHoveredGroup(double elapsedMs)
{
    const float step = static_cast<float>(elapsedMs * 0.003);
    for (const auto& [group, image] : overview)
    {
        const float scale = image->transform.getScale().x + (group == hoveredGroup ? step : -step);
        image->setScale(std::clamp(scale, 1.0f, 1.2f));
    }
}

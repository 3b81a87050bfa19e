/*
 * Works out the first and the last scene of each step between the overview and the open groups,
 * and hands both to the stage. A step goes through start, which notes the state to be reached;
 * finish makes that the current state when the owner reports the end, and lets the stage rest on a
 * newly arranged scene. Until then the state is still the one the step came from. The arranger is
 * filled by appear, which therefore has to come before any step.
 */
#include "playfield/portrait/GroupTransitions.h"

#include "framework/ScreenMetrics.h"
#include "game/ElementImagesManager2.h"
#include "game/state/GameFlow.h"
#include "game/widgets/GroupImagesManager.h"
#include "playfield/portrait/GroupStage.h"

#include <cmath>
#include <utility>

// Scenes

static GroupArranger makeArranger(const ofRectangle& field)
{
    const ScreenMetrics& metrics = ScreenMetrics::instance();
    const ofPoint groupSize = getGroupImages()->getMaxSize();
    const ElementImagesManager2* icons = getElementImages();

    GroupArranger arranger;
    arranger.field = field;
    arranger.screen = metrics.toLogicalRect(
        {0, 0, static_cast<float>(metrics.screenWidth), static_cast<float>(metrics.screenHeight)});
    // Sizes are cut to whole units, so 100.7 counts as 100.
    arranger.groupSize = {std::trunc(groupSize.x), std::trunc(groupSize.y)};
    arranger.elementSize = {std::trunc(icons->getIconWidth()), std::trunc(icons->getIconHeight())};
    if (const Game* game = gameFlow()->getCurrentGame())
        for (const auto& [name, group] : game->getOpenedGroups())
            arranger.groups.push_back(name);
    return arranger;
}

PanelScene GroupTransitions::arrangePanel(Side side, const std::string& group) const
{
    std::vector<std::string> elements;
    if (Game* game = gameFlow()->getCurrentGame())
        for (const Game::ElementInfo* element : game->getGroupElements(group, true))
            elements.push_back(element->name);
    return arranger.arrangePanel(side, group, elements);
}

// A state at rest, with the groups that are open now.
GroupScene GroupTransitions::arrange(State wanted) const
{
    GroupScene scene;
    // BothOpen leaves no overview, and Nothing leaves the whole scene empty. With the left group
    // open the others stand at the right.
    if (wanted == Overview)
        scene.overview = arranger.arrangeAll();
    else if (wanted == LeftOpen)
        scene.overview = arranger.arrangeBeside(RightSide);
    else if (wanted == RightOpen)
        scene.overview = arranger.arrangeBeside(LeftSide);

    // The names come from the stage, so it has to hold the open groups before such a scene can be
    // arranged.
    if (wanted == LeftOpen || wanted == BothOpen)
        scene.panels[LeftSide] = arrangePanel(LeftSide, stage.getPanel(LeftSide).getGroupName());
    if (wanted == RightOpen || wanted == BothOpen)
        scene.panels[RightSide] = arrangePanel(RightSide, stage.getPanel(RightSide).getGroupName());
    return scene;
}

// The first and the last frame of each movement

void GroupTransitions::start(GroupScene from, GroupScene to, State wanted)
{
    const double duration = 200;
    // Cleared for each step; openSecondGroup sets it again after this call.
    lastOpened = NoSide;
    target = wanted;
    stage.move(std::move(from), std::move(to), duration);
}

void GroupTransitions::finish()
{
    state = target;
    // The last frame of a movement can hold a hidden header or a panel that has moved out. A new
    // arrangement has neither, and showing it also ends the movement.
    stage.show(arrange(state));
}

void GroupTransitions::appear(const ofRectangle& field, const GroupArranger::Rects& startRects)
{
    // Made anew each time, since the field may differ and groups may have been found since.
    arranger = makeArranger(field);
    if (state == Nothing)
        return showOverview(startRects);
    // If the player left during a movement, its target counts and not the state before it. A
    // movement of no length ends with the next update, so the caller goes through finish as after
    // any other.
    const GroupScene scene = arrange(target);
    stage.move(scene, scene, 0);
}

void GroupTransitions::reset()
{
    state = Nothing;
    stage.stop();
}

void GroupTransitions::showOverview(const GroupArranger::Rects& startRects)
{
    start({arranger.arrangeOutside(startRects), {}}, arrange(Overview), Overview);
}

void GroupTransitions::leaveOverview()
{
    // The state stays Overview until the groups are outside; only then does it become Nothing.
    start(arrange(Overview), {arranger.arrangeOutside({}), {}}, Nothing);
}

void GroupTransitions::openGroup(Side side, const std::string& group)
{
    const PanelScene open = arrangePanel(side, group);
    // The overview has no panels, so the new one needs a place outside its side to come in from.
    GroupScene from = arrange(Overview), to;
    from.panels[side] = GroupArranger::moveOut(open, side);
    to.overview = arranger.arrangeBeside(getOtherSide(side));
    to.panels[side] = open;
    start(std::move(from), std::move(to), side == LeftSide ? LeftOpen : RightOpen);
}

void GroupTransitions::openSecondGroup(Side side, const std::string& group)
{
    const PanelScene open = arrangePanel(side, group);
    GroupScene from = arrange(side == LeftSide ? RightOpen : LeftOpen);
    // Copied before the new panel is put outside, so that the group already open stands still in
    // both frames.
    GroupScene to = from;
    from.panels[side] = GroupArranger::moveOut(open, side);
    to.overview = arranger.arrangeAround(side, group, open.header.rect);
    to.panels[side] = open;
    to.panels[side].header.alpha = 0;    // its picture comes from among the others
    start(std::move(from), std::move(to), BothOpen);
    // After start, which would clear it.
    lastOpened = side;
}

void GroupTransitions::closeOneOfTwo(Side side)
{
    GroupScene from = arrange(BothOpen), to = from;
    // A reference into the first frame: hiding the header below changes that frame, while the last
    // one already has its own copy.
    PanelScene& closing = from.panels[side];
    to.panels[side] = GroupArranger::moveOut(closing, side);
    // The others move to the side that becomes free: if the left group closes, they stand at the
    // left.
    to.overview = arranger.arrangeBeside(side);
    from.overview = arranger.arrangeAround(side, closing.group, closing.header.rect);
    closing.header.alpha = 0;
    start(std::move(from), std::move(to), side == LeftSide ? RightOpen : LeftOpen);
}

void GroupTransitions::closeGroup(Side side)
{
    GroupScene from = arrange(side == LeftSide ? LeftOpen : RightOpen), to = arrange(Overview);
    to.panels[side] = GroupArranger::moveOut(from.panels[side], side);
    start(std::move(from), std::move(to), Overview);
}

void GroupTransitions::closeBothGroups()
{
    GroupScene from = arrange(BothOpen), to = arrange(Overview);
    for (const Side side : {LeftSide, RightSide})
        to.panels[side] = GroupArranger::moveOut(from.panels[side], side);
    // The overview can spread from one header only, and the left one is taken.
    from.overview = arranger.arrangeAround(LeftSide, from.panels[LeftSide].group, from.panels[LeftSide].header.rect);
    start(std::move(from), std::move(to), Overview);
}

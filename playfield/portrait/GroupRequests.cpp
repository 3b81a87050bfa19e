/*
 * Keeps wishes until the playfield can fulfil them. The setters just store; serve() has to be
 * called repeatedly and starts at most one movement each time, waiting while something moves.
 * Groups come first, then the pair, then the element, because the latter two need open panels.
 */
#include "playfield/portrait/GroupRequests.h"

#include "playfield/portrait/ElementDragPortrait.h"
#include "playfield/portrait/LayoutGroups.h"

#include <utility>

void GroupRequests::selectElement(const std::string& name)
{
    element = name;
}

void GroupRequests::showGroup(const std::string& group)
{
    const std::string& left = playfield.getPanel(LeftSide).getGroupName();
    const std::string& right = playfield.getPanel(RightSide).getGroupName();
    // A group that is already open changes nothing, not even an earlier wish.
    if (group == left || group == right)
        return;
    // With A left and B right, C takes the place of A if B was opened last, otherwise that of B.
    // With one group open, C goes to the free side.
    const bool replacesLeft = left.empty() || (!right.empty() && playfield.getLastOpened() != LeftSide);
    groups = replacesLeft ? std::array{group, right} : std::array{left, group};
}

void GroupRequests::showGroups(const std::string& left, const std::string& right)
{
    groups = {left, right};
    element.clear();
    pair.clear();
}

void GroupRequests::reactPair(const std::string& first, const std::string& second)
{
    pair = {first, second};
}

void GroupRequests::serve()
{
    if (playfield.isMoving())
        return;
    openGroups();
    // openGroups() may just have started a movement, and the rest has to wait for its end.
    if (playfield.isMoving())
        return;
    if (!pair.empty() && playfield.getState() == LayoutGroups::BothOpen)
        return react();
    if (element.empty())
        return;
    for (const Side side : {LeftSide, RightSide})
        if (playfield.getPanel(side).find(element))
        {
            // The wish is emptied before the click, which would otherwise be repeated by the next
            // call and take the selection back.
            hand.onElementClickPortrait({side, std::exchange(element, "")});
            return;
        }
}

// One movement on the way there.
void GroupRequests::openGroups()
{
    // Copies, so the names stay valid when `groups` is emptied or changed.
    const auto [a, b] = groups;
    const LayoutGroups::State state = playfield.getState();
    if ((a.empty() && b.empty()) || state == LayoutGroups::Nothing)
        return;
    if (state == LayoutGroups::Overview)
        return playfield.openGroup(LeftSide, a.empty() ? b : a);

    const auto groupAt = [&](Side side) { return playfield.getPanel(side).getGroupName(); };
    const Side first = state == LayoutGroups::RightOpen ? RightSide : LeftSide, second = getOtherSide(first);
    const bool areBothOpen = state == LayoutGroups::BothOpen;
    // The wished group that `first` doesn't show. For A and B with X left and B right, the calls
    // close X, open A on the left, and then find nothing left to do and empty the wish.
    const std::string other = groupAt(first) == a ? b : a;
    if (groupAt(first) != a && groupAt(first) != b)
        areBothOpen ? playfield.closeOneOfTwo(first) : playfield.closeGroup(first);
    else if (areBothOpen && groupAt(second) != other)    // one group may be open on both sides
        playfield.closeOneOfTwo(second);
    else if (!areBothOpen && !other.empty())
        playfield.openSecondGroup(second, other);
    else
        groups = {};
}

void GroupRequests::react()
{
    const std::vector<std::string> elements = std::exchange(pair, {});
    // Looks on the preferred side first, so that two elements of the same name are taken from
    // different panels if both have them.
    const auto find = [&](const std::string& name, Side preferred) {
        return Tile{playfield.getPanel(preferred).find(name) ? preferred : getOtherSide(preferred), name};
    };
    hand.tryReactionPortrait(find(elements[0], LeftSide), find(elements[1], RightSide));
}

/*
 * Shows the opened groups as clickable pictures, in a pattern read from a layout file.
 * willAppear() takes the names from the current game and marks the layout dirty; layoutChildren()
 * picks the pattern for their number and fills the grid with new pictures. Each picture reports
 * its click to this widget, which passes it on as an event.
 */
#include "playfield/portrait/GroupPortraitWidgetGroups.h"

#include "core/DataPath.h"
#include "core/Xml.h"
#include "game/state/GameFlow.h"
#include "game/widgets/GroupImage.h"
#include "game/widgets/GroupImagesManager.h"
#include "ui/Alignment.h"

#include <cmath>

// In the order of Side, which is the index. The names serve both as values of the "side" attribute
// and as attributes that name the files.
static const std::array<std::string, 3> patternNames = {"left", "right", "middle"};

GroupPortraitWidgetGroups::GroupPortraitWidgetGroups(const std::string& name)
    : Widget(name), grid(adopt(std::make_unique<Widget>("grid"), 0))
{
}

void GroupPortraitWidgetGroups::loadFromXml(const std::string& basePath, const TiXmlElement* element)
{
    Widget::loadFromXml(basePath, element);
    for (const Side each : {Left, Right, Middle})
    {
        // Without a known value the side stays as it was, at first Middle.
        if (getXmlAttribute(element, "side") == patternNames[each])
            side = each;
        const std::string file = getXmlAttribute(element, patternNames[each]);
        if (file.empty())
            continue;
        patterns[each] = std::make_unique<Widget>();
        patterns[each]->setXmlFile(resolveDataPath(basePath, file));
    }
}

void GroupPortraitWidgetGroups::willAppear()
{
    Widget::willAppear();
    // The patterns are held beside the widget tree, not adopted as children, so they are told by
    // hand.
    for (const auto& pattern : patterns)
        if (pattern)
            pattern->willAppear();

    groups.clear();
    if (const Game* game = gameFlow()->getCurrentGame())
        for (const auto& [name, group] : game->getOpenedGroups())
            groups.push_back(name);
    markLayoutDirty();
}

void GroupPortraitWidgetGroups::didDisappear()
{
    Widget::didDisappear();
    for (const auto& pattern : patterns)
        if (pattern)
            pattern->didDisappear();
}

void GroupPortraitWidgetGroups::layoutChildren()
{
    // Seven groups look for the child "7". If the side has no pattern or no such child, the grid
    // keeps the pictures it has.
    Widget* pattern = patterns[side] ? patterns[side]->findChild(std::to_string(groups.size())) : nullptr;
    if (pattern)
        showGroups(*pattern);

    // Also in the order of Side.
    static const std::array<int, 3> anchors = {AlignLeft, AlignRight, AlignCenter};
    grid->anchor = AlignWhole | AlignMiddle | anchors[side];
    Widget::layoutChildren();
}

void GroupPortraitWidgetGroups::showGroups(Widget& pattern)
{
    const ofPoint size = getGroupImages()->getMaxSize();
    const ofPoint& scale = pattern.transform.getScale();
    // Positions in the pattern count cells. With pictures of 200 by 150 and a scale of 0.5 a cell
    // is 100 by 75, so a place at (1, 2) begins at (100, 150).
    const float width = std::trunc(size.x) * scale.x, height = std::trunc(size.y) * scale.y;

    grid->removeAllChildren();
    for (size_t i = 0; i < groups.size(); ++i)
    {
        const Widget* place = pattern.findChild(std::to_string(i));
        // A group without a place in the pattern is left out; the others keep their numbers.
        if (!place)
            continue;
        GroupImage* image = grid->adopt(std::make_unique<GroupImage>(groups[i]));
        image->willAppear();
        image->setRect({place->getPosition().x * width, place->getPosition().y * height, width, height});
        image->delegate = this;
    }
    // Follows the last picture, since the size of the grid comes from its children.
    grid->fitToChildren(false);
}

void GroupPortraitWidgetGroups::buttonClicked(JButton* button)
{
    if (auto* group = dynamic_cast<GroupImage*>(button))
        sendEvent("closed_group_pressed", this, group);
}

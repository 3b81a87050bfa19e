/*
 * Shows a button for each opened group, places the buttons by a grid read from XML and animates
 * them when a group opens or closes. willAppear() compares the current names with the icons and
 * rebuilds them only on a difference. layoutChildren() gives the icons their places, which the
 * open effect takes as its start and the close effect as its end. A click goes on to the delegate,
 * but is ignored while an effect is left.
 */
#include "playfield/landscape/GroupLandscapeWidgetGroups.h"

#include "core/Strings.h"
#include "game/state/GameFlow.h"
#include "game/widgets/GroupImage.h"
#include "game/widgets/GroupImagesManager.h"
#include "media/ImageLoaderThread.h"
#include "media/sound/SoundManager.h"
#include "playfield/landscape/BaseGroupLandscapeGameWidget.h"
#include "playfield/landscape/BaseGroupLandscapeWidgetElements.h"
#include "playfield/landscape/PaneEffects.h"
#include "ui/animation/EffectorChain.h"

#include <algorithm>
#include <cmath>

GroupLandscapeWidgetGroups::GroupLandscapeWidgetGroups(const std::string& name) : Widget(name)
{
    grids.setXmlFile("interface/closed_groups_widget.xml");
}

void GroupLandscapeWidgetGroups::refreshGroupNames()
{
    // Without a game the list stays empty.
    groupNames.clear();
    const GameFlow* const flow = gameFlow();
    const Game* const game = flow ? flow->getCurrentGame() : nullptr;
    if (!game)
        return;
    for (const auto& [name, group] : game->getOpenedGroups())
        groupNames.push_back(name);
}

void GroupLandscapeWidgetGroups::willAppear()
{
    markLayoutDirty();
    Widget::willAppear();
    // The grids are not added as a child of this widget, so they get the call by hand.
    grids.willAppear();

    refreshGroupNames();
    // Names and order both count: the same groups in another order are built anew.
    if (!std::ranges::equal(icons, groupNames, {}, &GroupImage::getGroupName))
        buildIcons();
}

// Nobody moves a pane that has left: a movement under way ends there and then.
void GroupLandscapeWidgetGroups::didDisappear()
{
    effects.finish();
    Widget::didDisappear();
}

void GroupLandscapeWidgetGroups::buildIcons()
{
    for (GroupImage* icon : icons)
        removeChild(icon);
    icons.clear();

    for (const std::string& name : groupNames)
    {
        GroupImage* icon = adopt(std::make_unique<GroupImage>(name));
        icon->willAppear();
        icon->delegate = this;
        icons.push_back(icon);
    }
}

void GroupLandscapeWidgetGroups::update(double elapsedMs)
{
    effects.update(elapsedMs);
    Widget::update(elapsedMs);
}

// Numbered from 0 on; a cell that is missing in between stays at the top left.
static std::vector<ofPoint> readCells(const Widget& grid)
{
    std::vector<ofPoint> cells;
    for (const Widget* cell : grid.getChildren())
    {
        bool isNumber = false;
        const size_t index = stringToUInt(cell->getName(), &isNumber);
        // A number beyond the count of children is passed over, which keeps a stray name from
        // making the list huge.
        if (!isNumber || index > grid.getChildren().size())
            continue;
        cells.resize(std::max(cells.size(), index + 1));
        cells[index] = cell->getPosition();
    }
    return cells;
}

void GroupLandscapeWidgetGroups::layoutChildren()
{
    // Five icons take the grid named "5"; without such a grid they stay where they are.
    Widget* grid = grids.findChild(std::to_string(icons.size()));
    const GroupImagesManager* images = getGroupImages();
    if (!grid || !images)
        return;

    const std::vector<ofPoint> cells = readCells(*grid);
    float columns = 1, rows = 1;
    for (const ofPoint& cell : cells)
    {
        columns = std::max(columns, cell.x + 1);
        rows = std::max(rows, cell.y + 1);
    }

    // Centred; smaller when there is too little room, never larger.
    const ofRectangle& bounds = getBounds();
    float width = std::trunc(images->getMaxSize().x), height = std::trunc(images->getMaxSize().y);
    // Three columns and two rows of pictures 200 by 200, in bounds of 480 by 600: 480 / 3 / 200
    // gives 0.8 and 600 / 2 / 200 gives 1.5, so the scale is 0.8. The icons become 160 by 160,
    // left is 0 and top is 140.
    const float scale = std::min({1.0f, bounds.width / columns / width, bounds.height / rows / height});
    width *= scale;
    height *= scale;
    const float left = (bounds.width - width * columns) / 2, top = (bounds.height - height * rows) / 2;
    for (size_t i = 0; i < icons.size() && i < cells.size(); ++i)
    {
        icons[i]->setRect({cells[i].x * width + left, cells[i].y * height + top, width, height});
        // An open effect played earlier has faded the other icons out, so both values are set
        // again.
        icons[i]->setVisible(true);
        icons[i]->setAlpha(1);
    }
    Widget::layoutChildren();
}

// The group's own picture is large: it loads while the player still holds the button down.
bool GroupLandscapeWidgetGroups::touchDown(const ofPoint& point)
{
    // The base class settles which child is captured, so it has to go first.
    const bool taken = Widget::touchDown(point);
    if (const auto* icon = dynamic_cast<GroupImage*>(input.getCapturedChild()))
        preloadImage(BaseGroupLandscapeWidgetElements::getSketchPath(icon->getGroupName()));
    return taken;
}

void GroupLandscapeWidgetGroups::buttonClicked(JButton* button)
{
    const auto icon = std::find(icons.begin(), icons.end(), button);
    if (effects.isEmpty() && icon != icons.end() && delegate)
        delegate->openGroup(this, (*icon)->getGroupName(), false);
}

void GroupLandscapeWidgetGroups::playOpenEffect(const std::string& group, const ofRectangle& target, double duration,
                                                double delay)
{
    auto movements = std::make_unique<EffectorGroup>();
    for (GroupImage* icon : icons)
    {
        const ofRectangle place = icon->getRect();
        if (icon->getGroupName() == group)
        {
            movements->addEffector(rectangleEffect(icon, place, target, duration));
            movements->addEffector(fadeEffect(icon, 1, 1, 0));
            continue;
        }
        movements->addEffector(rectangleEffect(icon, place, collapse(place), 0));
        movements->addEffector(fadeEffect(icon, 1, 0, duration));
    }

    // One after another: the widget shows, the icons move together, and only then does the widget
    // hide.
    auto chain = std::make_unique<EffectorChain>();
    chain->addEffector(setVisibleEffect(this, true, delay));
    chain->addEffector(std::move(movements));
    chain->addEffector(setVisibleEffect(this, false));
    effects.addEffector(std::move(chain));
    effects.update(0);    // so that the others don't flash up for one frame
    playSoundIfEnabled("group_open");
}

void GroupLandscapeWidgetGroups::playCloseEffect(const std::string& group, const ofRectangle& source, double duration)
{
    // Puts the icons back into their cells, because the open effect has moved them and getRect()
    // below has to give the final places.
    layoutChildren();
    effects.addEffector(setVisibleEffect(this, true));
    for (GroupImage* icon : icons)
    {
        const ofRectangle place = icon->getRect();
        const bool closes = icon->getGroupName() == group;
        // The icon of the closing group comes back from source, while the others start from their
        // collapsed rectangles and fade in.
        effects.addEffector(rectangleEffect(icon, closes ? source : collapse(place), place, duration));
        effects.addEffector(closes ? fadeEffect(icon, 1, 1, 0) : fadeEffect(icon, 0, 1, duration));
    }
}

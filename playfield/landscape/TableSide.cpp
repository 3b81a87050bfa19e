#include "playfield/landscape/TableSide.h"

#include "game/widgets/AlphabetWidget.h"
#include "playfield/landscape/BaseGroupLandscapeGameWidget.h"
#include "playfield/landscape/BaseGroupLandscapeWidgetElements.h"
#include "playfield/landscape/GroupLandscapeWidgetGroups.h"
#include "ui/WidgetTree.h"

void TableSide::bind(PaneControllerWidget* newPane, BaseGroupLandscapeGameWidget* table)
{
    *this = {};
    pane = newPane;
    if (!pane)
        return;
    pane->delegate = table;
    Widget* game = pane->getPane("game");
    if (!game)
        return;

    groups = game->findChildOf<GroupLandscapeWidgetGroups>("groups");
    if (groups)
    {
        groups->setVisible(true);
        groups->delegate = table;
    }
    elements = game->findChildOf<BaseGroupLandscapeWidgetElements>("elements");
    if (elements)
    {
        elements->setVisible(!groups);
        elements->delegate = table;
    }
}

void TableSide::unbind()
{
    if (pane)
        pane->delegate = nullptr;
    if (elements)
        elements->setGroup("");    // the next time the player finds all groups closed
}

// What it shows

bool TableSide::isAnimating() const
{
    return (pane && pane->isSwitching()) || (groups && groups->isAnimating()) || (elements && elements->isAnimating());
}

bool TableSide::showsGame() const
{
    return pane && pane->isPaneOpen("game");
}

std::string TableSide::getOpenGroup() const
{
    return elements && elements->isVisible() ? elements->getGroup() : "";
}

AlphabetWidget* TableSide::getOpenSearch() const
{
    const bool isOpen = pane && pane->isPaneOpen("search_panel");
    Widget* const panel = isOpen ? pane->getPane("search_panel") : nullptr;
    return panel ? panel->findChildOf<AlphabetWidget>("search") : nullptr;
}

BaseElementImage* TableSide::findElement(const std::string& name) const
{
    return elements ? elements->findElement(name) : nullptr;
}

BaseElementImage* TableSide::findElementUnder(Widget& copy, float& overlap) const
{
    return elements && elements->isVisible() && showsGame() ? elements->findElementUnder(&copy, overlap) : nullptr;
}

// Movements

// Where the group's button stands while the group is open, for the groups.
ofRectangle TableSide::getButtonRect() const
{
    const ofRectangle place = elements->getPlaceholderRect();
    const ofPoint corner = convertPointToWidget(rectPosition(place), elements, groups);
    return {corner.x, corner.y, place.width, place.height};
}

void TableSide::openGroup(const std::string& group, double duration)
{
    elements->setGroup(group);
    if (groups)
    {
        groups->set("current_group", group);
        groups->playOpenEffect(group, getButtonRect(), duration);
        elements->playOpenEffect(duration);
    }
    elements->setVisible(true);
}

void TableSide::closeGroup(const std::string& group, double duration)
{
    if (!groups)
        return;
    groups->set("current_group", "");
    groups->playCloseEffect(group, getButtonRect(), duration);
    elements->playCloseEffect(duration);
}

void TableSide::showGroup(const std::string& group)
{
    elements->setGroup(group);
    if (groups)
        groups->setVisible(false);
    elements->setVisible(true);
    elements->playOpenEffect(0);
}

void TableSide::showElement(const std::string& group, const std::string& element, double duration, double delay)
{
    elements->setGroup(group);
    if (groups)
    {
        groups->layoutChildren();
        groups->setVisible(true);
        elements->setVisible(false);
        groups->playOpenEffect(group, getButtonRect(), duration, delay);
    }
    elements->playOpenWithElementEffect(element, duration, delay);
}

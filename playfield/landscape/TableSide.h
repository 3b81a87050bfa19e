#pragma once

#include "core/Geometry.h"

#include <string>

class AlphabetWidget;
class BaseElementImage;
class BaseGroupLandscapeGameWidget;
class BaseGroupLandscapeWidgetElements;
class GroupLandscapeWidgetGroups;
class PaneControllerWidget;
class Widget;

// One side of the table. Its pane "game" shows the groups of the player, or the elements of the one that is open; other
// panes hold a search, a hint or the log.
struct TableSide
{
    void bind(PaneControllerWidget* newPane, BaseGroupLandscapeGameWidget* table);
    void unbind();

    bool isComplete() const { return pane && elements; }
    bool isAnimating() const;
    bool showsGame() const;
    std::string getOpenGroup() const;         // "" for none
    AlphabetWidget* getOpenSearch() const;    // null when it shows something else
    BaseElementImage* findElement(const std::string& name) const;
    BaseElementImage* findElementUnder(Widget& copy, float& overlap) const;    // of the open group

    void openGroup(const std::string& group, double duration);
    void closeGroup(const std::string& group, double duration);
    void showGroup(const std::string& group);    // without any movement
    void showElement(const std::string& group, const std::string& element, double duration, double delay);

    PaneControllerWidget* pane = nullptr;
    GroupLandscapeWidgetGroups* groups = nullptr;    // in its pane "game", like the next
    BaseGroupLandscapeWidgetElements* elements = nullptr;

private:
    ofRectangle getButtonRect() const;
};

#pragma once

#include "hog/model/HOGTask.h"
#include "hog/panel/HOGItemPlacing.h"
#include "ui/Widget.h"

#include <map>
#include <memory>

class HOGGame;
class HOGTaskItem;

// Lists what is to be found: as many things as it has cells. Higher than wide, it is a column. The property "max_size"
// limits a row or column, "color_disable_item" and "color_hide_item" are what found items fade to.
class HOGBoardController : public Widget
{
public:
    using Widget::Widget;

    virtual HOGItemPlacing createPlacing(int things, int maxSize) const = 0;
    void willAppear() override;    // empty

    void addObject(int cell, HOGItemObject* object);
    void removeItem(HOGTaskItem* item);
    HOGTaskItem* findItem(const HOGItemObject* object) const;    // null when it is not listed
    int capacity() const { return placing.count(); }
    const std::map<HOGItemObject*, HOGTaskItem*>& getItems() const { return items; }

private:
    std::unique_ptr<HOGTaskItem> createItem(HOGItemObject& object) const;
    ofPoint cellPosition(int cell, const ofRectangle& item) const;
    void clearItems();

    std::shared_ptr<HOGGame> game;
    HOGItemPlacing placing{{}};
    std::map<HOGItemObject*, HOGTaskItem*> items;    // children
};

// "HOGWorldBoard": words
class HOGWorldBoard : public HOGBoardController
{
public:
    HOGItemPlacing createPlacing(int things, int) const override { return placeInTwoLines(things, 8); }
};

// "HOGContoursBoard": outlines
class HOGContoursBoard : public HOGBoardController
{
public:
    HOGItemPlacing createPlacing(int things, int maxSize) const override { return placeInRow(things, maxSize); }
};

// "HOGReactionBoard": recipes
class HOGReactionBoard : public HOGBoardController
{
public:
    HOGItemPlacing createPlacing(int things, int) const override { return placeInTwoLines(things, 6); }
};

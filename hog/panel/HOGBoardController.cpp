/*
 * Fills a board with one widget for each listed object and centres it in its cell. It relies on
 * willAppear having run first, which takes the current game and works out the cells. The map from
 * object to widget prevents double listing, and addObject and removeItem also note on the object
 * whether it is on the board.
 */
#include "hog/panel/HOGBoardController.h"

#include "core/Strings.h"
#include "hog/model/HOGGameMng.h"
#include "hog/panel/HOGTaskItem.h"

void HOGBoardController::willAppear()
{
    clearItems();
    Widget::willAppear();
    game = getHOGGames()->getCurrentGame();

    const HOGScenario* scenario = game ? game->task.getScenario() : nullptr;
    const int maxSize = has("max_size") ? ofToInt(get("max_size")) : 7;
    // No task means no cells, so capacity is 0. A column gets maxSize cells, however many things
    // there are to find.
    if (!scenario)
        placing = HOGItemPlacing({});
    else if (getBounds().height > getBounds().width)
        placing = placeInColumn(maxSize);
    else
        placing = createPlacing(scenario->objectCount(), maxSize);
}

std::unique_ptr<HOGTaskItem> HOGBoardController::createItem(HOGItemObject& object) const
{
    switch (game->task.getMode())
    {
    case HOGWords:
        return std::make_unique<HOGWordItem>(object);
    case HOGSilhouettes:
        return std::make_unique<HOGSilhouetteItem>(object);
    default:
        return std::make_unique<HOGReactionItem>(object);
    }
}

void HOGBoardController::addObject(int cell, HOGItemObject* object)
{
    if (!object || !game || !game->task.isActive() || findItem(object))
        return;
    HOGTaskItem* item = adopt(createItem(*object), 0);
    items[object] = item;
    object->onBoard = true;
    item->index = cell;
    item->willAppear();
    item->didAppear();
    if (object->isFound())
        item->showDisabled();
    // Placed only after willAppear, since an outline takes the size of its picture there and the
    // centring needs it.
    const ofPoint place = cellPosition(cell, item->getBounds());
    item->setPositionXY(place.x, place.y);
}

ofPoint HOGBoardController::cellPosition(int index, const ofRectangle& item) const
{
    const ofPoint cell = placing.cell(index);
    const int neighbours = placing.itemsInLine(static_cast<int>(cell.y));
    // Also keeps the divisions below from a zero when there are no lines.
    if (neighbours == 0)
        return {};
    // On a board 800 wide with lines of 4 and 3, index 5 is column 1 of the lower line. Its cell
    // is 266.7 wide, so an item 100 wide stands at x = 350.
    const float width = getBounds().width / neighbours, height = getBounds().height / placing.lineCount();
    return {(width - item.width) / 2 + width * cell.x, (height - item.height) / 2 + height * cell.y, 0};
}

void HOGBoardController::removeItem(HOGTaskItem* item)
{
    if (!item)
        return;
    // The item leaves the map at once but its widget only later, so findItem stops returning it in
    // the meantime.
    if (items.erase(&item->object) > 0)
        item->object.onBoard = false;
    item->markedForRemoval = true;
}

HOGTaskItem* HOGBoardController::findItem(const HOGItemObject* object) const
{
    const auto item = items.find(const_cast<HOGItemObject*>(object));
    return item == items.end() ? nullptr : item->second;
}

void HOGBoardController::clearItems()
{
    for (const auto& [object, item] : items)
        removeChild(item);
    items.clear();
}

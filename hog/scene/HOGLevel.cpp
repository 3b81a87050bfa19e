#include "hog/scene/HOGLevel.h"

#include "core/Strings.h"
#include "hog/model/HOGGameMng.h"
#include "hog/scene/HOGLayer.h"

HOGLevel::~HOGLevel()
{
    removeAllChildren();    // before their game may go
}

void HOGLevel::buildLevel()
{
    game = HOGGameMng::instance().getCurrentGame();
    if (!game)
        return;
    game->load();
    ++game->visitedCount;
    game->save();

    game->task.activate();
    for (const HOGItemObject* item : game->task.getActiveItems())
        addLayers(*item);
    for (const HOGItemObject* item : game->task.getDecorations())
        addLayers(*item);
    for (const auto& layer : game->layers)
        if (const HOGObject* object = layer->getLinkedObject(); !object || !object->clicker)
            addLayer(*layer);
    addChild(nullptr, 0, true);
}

// What has been found is gone, unless only a picture of it flew to the task.
void HOGLevel::addLayers(const HOGObject& object)
{
    if (object.isFound() && object.flyFile.empty())
        return;
    for (HOGLayer* layer : object.layers)
    {
        layer->resetPlacement();
        addLayer(*layer);
    }
}

void HOGLevel::addLayer(Widget& layer)
{
    addChild(&layer, ofToInt(layer.get("zOrder")), false);
}

void HOGLevel::willDisappear()
{
    if (game)
        HOGGameMng::instance().saveGame(*game);
    Widget::willDisappear();
}

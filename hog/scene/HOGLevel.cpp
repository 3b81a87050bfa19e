/*
 * Puts together the picture to search from layers that the scenery owns: those of the task's
 * active items and decorations, then the ones that aren't linked to an object with a clicker. The
 * game is loaded, and the task activated, before the items are asked for.
 */
#include "hog/scene/HOGLevel.h"

#include "core/Strings.h"
#include "hog/model/HOGGameMng.h"
#include "hog/scene/HOGLayer.h"
#include "hog/scene/HOGScenery.h"

#include <utility>

HOGLevel::~HOGLevel()
{
    removeAllChildren();    // before the scenery may go
}

void HOGLevel::buildLevel(std::shared_ptr<const HOGScenery> shown)
{
    scenery = std::move(shown);
    HOGGame& game = *scenery->game;
    game.load();
    ++game.visitedCount;
    game.save();

    game.task.activate();
    for (const HOGItemObject* item : game.task.getActiveItems())
        addLayerOf(*item);
    for (const HOGItemObject* item : game.task.getDecorations())
        addLayerOf(*item);
    // Things with a clicker were dealt with above; one that the task names neither as item nor as
    // decoration stays out of the picture.
    for (const auto& layer : scenery->layers)
        if (const HOGObject* object = layer->getLinkedObject(); !object || !object->clicker)
            addLayer(*layer);
    addChild(nullptr, 0, true);
}

// What has been found is gone, unless only a picture of it flew to the task.
void HOGLevel::addLayerOf(const HOGObject& object)
{
    HOGLayer* const layer = scenery->findLayer(object.name);
    if (!layer || (object.isFound() && object.flyFile.empty()))
        return;
    // An earlier level may have left the layer moved by a flight or with a hint on it.
    layer->resetPlacement();
    addLayer(*layer);
}

void HOGLevel::addLayer(Widget& layer)
{
    addChild(&layer, ofToInt(layer.get("zOrder")), false);
}

void HOGLevel::willDisappear()
{
    if (scenery)
        getHOGGames()->saveGame(*scenery->game);
    Widget::willDisappear();
}

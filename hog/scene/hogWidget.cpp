/*
 * Puts the level of the current game on the screen for one visit and answers touches that found
 * nothing. The scenery is shared between the two steps of a visit: loadDeferred makes it and
 * queues its layers, then willAppear builds the level from it. The level goes in didDisappear,
 * while the scenery stays for as long as the game is the same.
 */
#include "hog/scene/hogWidget.h"

#include "hog/model/HOGGameMng.h"
#include "hog/scene/HOGLayer.h"
#include "hog/scene/HOGLevel.h"
#include "hog/scene/HOGScenery.h"
#include "media/sound/SoundManager.h"

#include <utility>

static constexpr int missZ = 10;    // above the picture

void hogWidget::makeScenery()
{
    // Another game object replaces the scenery. With the same one it stays, so the layers queued
    // by loadDeferred are those the level is built from.
    const std::shared_ptr<HOGGame> game = getHOGGames()->getCurrentGame();
    if (!game)
        scenery.reset();
    else if (!scenery || scenery->game != game)
        scenery = std::make_shared<HOGScenery>(game);
}

void hogWidget::loadDeferred(LoadQueue& queue)
{
    Widget::loadDeferred(queue);
    makeScenery();
    if (scenery)
        for (const auto& layer : scenery->layers)
            queue.emplace_back(layer.get());
}

void hogWidget::willAppear()
{
    // The member is cleared in the same step, so it does not point to a removed child if no game
    // follows.
    removeChild(std::exchange(level, nullptr));
    makeScenery();
    if (scenery)
    {
        auto built = std::make_unique<HOGLevel>();
        built->buildLevel(scenery);
        level = adopt(std::move(built), 0);
    }
    Widget::willAppear();
}

// Not earlier: the picture is seen while the next screen fades in.
void hogWidget::didDisappear()
{
    Widget::didDisappear();
    removeChild(std::exchange(level, nullptr));
}

// Whatever is asked for is found by now.
bool hogWidget::touchDown(const ofPoint& point)
{
    const auto countFound = [this] { return scenery ? scenery->game->task.getFound() : 0; };
    // Counted before the children get the touch, as they may raise it: 3 before and 4 after is a
    // find, 3 and 3 a miss.
    const int found = countFound();
    const bool taken = Widget::touchDown(point);
    if (level && containsPoint(point) && countFound() == found)
        showMiss(toLocal(point));
    return taken;
}

void hogWidget::showMiss(const ofPoint& place)
{
    playSoundIfEnabled("wrong_click");
    auto dust = std::make_unique<Widget>("miss");
    dust->setXmlFile("/hog/miss.xml");
    dust->setPosition(place);
    dust->willAppear();
    dust->didAppear();
    adopt(std::move(dust), missZ);
}

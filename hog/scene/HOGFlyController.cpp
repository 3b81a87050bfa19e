/*
 * Keeps a mover for each flight: the start event adds one, update drives it until it is done, and
 * then its widgets are cleared away and the finish event carries its data to the task.
 */
#include "hog/scene/HOGFlyController.h"

#include <utility>

void HOGFlyController::willAppear()
{
    Widget::willAppear();
    EventDispatcher::instance().subscribe("e_fly_item_start", this);
}

void HOGFlyController::willDisappear()
{
    EventDispatcher::instance().unsubscribeAll(this);
    Widget::willDisappear();
}

void HOGFlyController::didDisappear()
{
    movers.clear();
    Widget::didDisappear();
}

bool HOGFlyController::onEvent(const Event& event)
{
    const auto* flight = event.data.as<HOGFlyData>();
    if (!flight || !flight->source)
        return false;
    movers.push_back(std::make_unique<HOGItemSplineMover>());
    movers.back()->start(*flight, *this);
    return false;
}

void HOGFlyController::update(double elapsedMs)
{
    Widget::update(elapsedMs);
    // Landed movers leave the list before any event goes out, so a listener that starts another
    // flight cannot disturb the loop over movers.
    std::vector<std::unique_ptr<HOGItemSplineMover>> landed;
    for (auto& mover : movers)
    {
        mover->update(elapsedMs);
        if (mover->done)
            landed.push_back(std::move(mover));
    }
    std::erase(movers, nullptr);
    for (const auto& mover : landed)
    {
        mover->finish();
        sendEvent("e_fly_item_finish", this, &mover->data);
    }
}

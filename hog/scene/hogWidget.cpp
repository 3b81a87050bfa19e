#include "hog/scene/hogWidget.h"

#include "hog/model/HOGGameMng.h"
#include "hog/scene/HOGLayer.h"
#include "hog/scene/HOGLevel.h"

#include <utility>

void hogWidget::loadDeferred(LoadQueue& queue, bool asynchronous)
{
    Widget::loadDeferred(queue, asynchronous);
    if (const auto game = HOGGameMng::instance().getCurrentGame(); game && asynchronous)
        for (const auto& layer : game->layers)
            queue.emplace_back(layer.get());
}

void hogWidget::willAppear()
{
    removeChild(std::exchange(level, nullptr));
    auto built = std::make_unique<HOGLevel>();
    built->buildLevel();
    level = adopt(std::move(built), 0);
    Widget::willAppear();
}

// Not earlier: the picture is seen while the next screen fades in.
void hogWidget::didDisappear()
{
    Widget::didDisappear();
    removeChild(std::exchange(level, nullptr));
}

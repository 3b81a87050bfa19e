#include "hog/scene/hogWidget.h"

#include "hog/scene/HOGLevel.h"

#include <utility>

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

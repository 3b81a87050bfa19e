#include "ui/Preparation.h"

#include "core/Clock.h"
#include "media/ImageLoaderThread.h"
#include "ui/Widget.h"

void loadAhead(LoadQueue& queue)
{
    const int budgetMs = 4;    // whole ones: it stays below 5
    const int64_t start = ofGetSystemTime();
    while (!queue.empty() && ofGetSystemTime() - start < budgetMs)
    {
        const WidgetPointer<Widget> widget = queue.back();
        queue.pop_back();
        if (!widget)
            continue;
        widget->loadDeferred(queue);
        if (!queue.empty() && queue.back().get() == widget.get())
            return;    // its next step may take long and gets a frame of its own
    }
}

void Preparation::start(Widget* widget)
{
    queue = {widget};
    startTime = ofGetSystemTime();
}

bool Preparation::advance()
{
    const int64_t longestMs = 3000;    // then the widget shows anyway, and loads what is missing
    ImageLoaderThread* const images = getImageLoader();
    if (!images || !images->screensWait || ofGetSystemTime() - startTime > longestMs)
        return true;
    images->hurries = true;    // what the widget asks for now is to come before all else
    loadAhead(queue);
    images->hurries = false;
    return queue.empty() && images->isHurryOver();
}

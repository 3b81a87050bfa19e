#include "app/WinSplash.h"

#include <algorithm>

WinSplash::WinSplash()
{
    setXmlFile("data/splash.xml");
    for (LoadQueue waiting = {this}; !waiting.empty();)
    {
        Widget* const next = waiting.back().get();
        waiting.pop_back();
        next->loadDeferred(waiting);
    }
}

void WinSplash::willAppear()
{
    Layout::willAppear();
    bar = findChild("progress", true);
    setProgress(0);
}

void WinSplash::setProgress(float share)
{
    if (!bar)
        return;
    ofRectangle rect = bar->getOriginalRect();
    rect.width = std::max(rect.height, rect.width * share);    // never less than its round ends
    bar->setRect(rect);
}

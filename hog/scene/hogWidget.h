#pragma once

#include "ui/Widget.h"

class HOGLevel;

// "HOGWidget": the place of the picture on its screen. Each visit builds it anew.
class hogWidget : public Widget
{
public:
    using Widget::Widget;

    void loadDeferred(LoadQueue& queue, bool asynchronous) override;    // the pictures of the game played last
    void willAppear() override;
    void didDisappear() override;

private:
    HOGLevel* level = nullptr;    // child
};

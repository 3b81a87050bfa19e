#pragma once

#include "ui/Widget.h"

#include <memory>

class HOGLevel;
class HOGScenery;

// "HOGWidget": the place of the picture on its screen. Each visit builds it anew.
class hogWidget : public Widget
{
public:
    using Widget::Widget;

    void loadDeferred(LoadQueue& queue) override;    // the pictures of the game played last
    void willAppear() override;
    void didDisappear() override;
    bool touchDown(const ofPoint& point) override;

private:
    void showMiss(const ofPoint& place);
    void makeScenery();    // of the current game

    std::shared_ptr<HOGScenery> scenery;    // null without a game
    HOGLevel* level = nullptr;              // child
};

#pragma once

#include "ui/Widget.h"

#include <memory>

class HOGGame;
class HOGObject;

// "hogBaseLevel": the picture of the current game as it is at the moment. The layers are the game's.
class HOGLevel : public Widget
{
public:
    using Widget::Widget;
    ~HOGLevel() override;

    virtual void buildLevel();    // also goes on with the task, or begins another one
    void willDisappear() override;

private:
    void addLayers(const HOGObject& object);
    void addLayer(Widget& layer);

    std::shared_ptr<HOGGame> game;
};

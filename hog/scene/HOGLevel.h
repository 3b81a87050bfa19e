#pragma once

#include "ui/Widget.h"

#include <memory>

class HOGObject;
class HOGScenery;

// "hogBaseLevel": a picture to search as it is at the moment. The layers are the scenery's.
class HOGLevel : public Widget
{
public:
    HOGLevel() : Widget("hog_level") {}
    ~HOGLevel() override;

    // Also goes on with the task, or begins another one.
    void buildLevel(std::shared_ptr<const HOGScenery> shown);
    void willDisappear() override;

private:
    void addLayerOf(const HOGObject& object);
    void addLayer(Widget& layer);

    std::shared_ptr<const HOGScenery> scenery;
};

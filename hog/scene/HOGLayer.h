#pragma once

#include "ui/Widget.h"

#include <memory>

class HOGObject;
class JImage;

// "hogBaseLayer": one of the pictures that lie over each other in a scene.
class HOGLayer : public Widget
{
public:
    using Widget::Widget;

    virtual void loadLayer(const TiXmlElement* element, const std::string& basePath);
    virtual void resetPlacement() {}    // as the scene has it at first

    void link(HOGObject* object) { linkedObject = object; }
    HOGObject* getLinkedObject() const { return linkedObject; }    // what it shows; null for scenery
    std::unique_ptr<JImage> createFlyImage() const;                // what flies to the task; null: the layer itself

private:
    HOGObject* linkedObject = nullptr;    // the game's
};

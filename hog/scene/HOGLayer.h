#pragma once

#include "ui/Widget.h"

class HOGObject;

// "hogBaseLayer": one of the pictures that lie over each other in a scene. It belongs to its game; a scene borrows it.
class HOGLayer : public Widget
{
public:
    using Widget::Widget;

    virtual void loadLayer(const TiXmlElement* element, const std::string& basePath);
    virtual void resetPlacement() {}    // as the scene has it at first

    void link(HOGObject* object) { linkedObject = object; }
    HOGObject* getLinkedObject() const { return linkedObject; }    // what it shows; null for scenery

private:
    HOGObject* linkedObject = nullptr;    // the game's
};

/*
 * Loads a picture only while it is visible. A blocking load of a hidden one just sets
 * planetLoaded, and setVisible() catches up later.
 */
#include "planet/view/PlanetImage.h"

#include "core/Strings.h"

void PlanetImage::loadResources(bool asynchronous)
{
    // An asynchronous request doesn't set the flag.
    planetLoaded = planetLoaded || !asynchronous;
    if (isVisible())
        JImage::loadResources(asynchronous);
}

void PlanetImage::unloadResources()
{
    planetLoaded = false;
    JImage::unloadResources();
}

void PlanetImage::setVisible(bool visible)
{
    JImage::setVisible(visible);
    if (visible && planetLoaded && !getImage())
        JImage::loadResources(false);
}

std::unique_ptr<PlanetImage> PlanetImage::createCopy(const std::string& name) const
{
    auto copy = std::make_unique<PlanetImage>(name);
    copy->setImagePath(imagePath);
    copy->setSize(getRect());
    return copy;
}

void storeColor(Widget& picture)
{
    // Opaque colours become negative numbers here; the cast on reading restores them.
    picture.set("color", intToString(static_cast<int>(picture.getColor())));
}

uint32_t getStoredColor(const Widget& picture)
{
    return static_cast<uint32_t>(ofToInt(getPropertyOr(&picture, "color", "-1")));
}

#pragma once

#include "ui/widgets/JImage.h"

#include <memory>

// One picture of the planet: its ground, a cloud, or an element. It is only loaded once it is to be seen.
class PlanetImage : public JImage
{
public:
    using JImage::JImage;
    void loadResources(bool asynchronous) override;
    void unloadResources() override;
    void setVisible(bool visible) override;
    std::unique_ptr<PlanetImage> createCopy(const std::string& name) const;    // with the same picture

private:
    bool planetLoaded = false;    // whatever is shown from now on needs its picture at once
};

// The colour that a picture has at rest, kept in its property "color".
void storeColor(Widget& picture);
uint32_t getStoredColor(const Widget& picture);    // white when none is kept

#pragma once

#include "media/ImageManager.h"
#include "screens/menus/GalleryWidget.h"

#include <array>
#include <cstdint>
#include <vector>

// "MainMenuGallery": a gallery under twinkling stars. When it is turned they drift along, the far ones more slowly.
class MainMenuGallery : public GalleryWidget
{
public:
    using GalleryWidget::GalleryWidget;

    void willAppear() override;
    void drawContent() override;
    void loadResources(bool asynchronous) override;
    void unloadResources() override;
    void update(double elapsedMs) override;

protected:
    int chooseRandomPlace(int count) const override;    // never at an end

private:
    struct Star
    {
        float x, y;
        int depth;
        float phase, secondPhase;    // of its small circles and of its light
        float radius;
        float size;
        int image;
        uint32_t color;
    };
    void scatterStars();

    std::vector<Star> stars;
    double sinceStarsMoved = 0;
    std::array<HeldImage, 6> images;    // while on screen
};

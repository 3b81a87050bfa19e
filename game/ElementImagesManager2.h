#pragma once

#include "core/Published.h"
#include "framework/ScalingImage.h"
#include "game/state/Game.h"
#include "media/ImageManager.h"

#include <cstdint>
#include <map>
#include <string>

// The pictures that the icon of an element is put together from. An atlas of icons is loaded when the first of its
// elements is shown: a game needs few of them.
class ElementImagesManager2
{
public:
    // A style is one of the frames (ElementFrameKind) or one of these further layers.
    enum Layer
    {
        Shadow = 7,
        SelectBorder = 8,
        Substrate = 9
    };
    using ImageMap = std::map<std::string, HeldImage>;

    void loadStyles();    // borders, shadow, substrate
    // Registers the icons of the elements; a layer of the description belongs to the element of its name.
    void load(const std::string& path, const std::map<std::string, LogicElementInfo>& elements);
    void preload(const std::string& element) const;    // decodes its atlas beside the game

    ImageRegion getRect(const std::string& element);     // the icon; empty when there is none
    ImageRegion getRect2(const std::string& element);    // drawn over quest elements
    ImageRegion getRectByIndex(int style) const;
    uint32_t getStyleColor(int style) const;    // of the label
    std::string getElementLabel(const std::string& element, int style) const;
    int getElementStyle(const Game::ElementInfo& element) const;

    float getIconWidth() const { return iconWidth; }    // of the largest border
    float getIconHeight() const { return iconHeight; }

    // The image of that name, got once and kept in the owner's map. Null when there is none.
    static ScalingImage* getImage(const std::string& name, ImageMap& images);

private:
    struct Place
    {
        std::string atlas;
        ofRectangle rect;
    };
    using Places = std::map<std::string, Place>;    // by element
    ImageRegion find(const std::string& element, const Places& places);

    std::map<int, ImageRegion> styles;
    Places icons;
    Places overlays;
    ImageMap images;
    float iconWidth = 0;
    float iconHeight = 0;
    Published<ElementImagesManager2> published{this};
};

inline ElementImagesManager2* getElementImages()
{
    return Published<ElementImagesManager2>::get();
}

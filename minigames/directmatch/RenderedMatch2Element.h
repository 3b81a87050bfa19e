#pragma once

#include "media/ImageManager.h"
#include "media/graphic/Graphic.h"
#include "minigames/MatchElements.h"

#include <memory>

class ElementWidget;
class TileWidget;

namespace qv_directmatch
{

// An element of the swapping game: as it lies on the field, or as the result of a reaction, on its base.
class RenderedMatch2Element : public graphic::RenderedImage
{
public:
    explicit RenderedMatch2Element(const RozevOrezElement& element, bool isResult = false);
    ~RenderedMatch2Element() override;

    void setElement(const RozevOrezElement* newElement);    // null: it shows nothing
    const std::string& getName() const;
    void glow() { glowing = true; }    // until it rests

    int getWidth() const override;
    int getHeight() const override;
    void drawSelf() override;
    void drawLight();    // on the glass behind all tiles
    void update(float seconds) override;

    float light = 0;    // 0 to 1, for effects

private:
    const RozevOrezElement* element = nullptr;
    const bool isResult;
    std::unique_ptr<ElementWidget> widget;
    TileWidget* tile = nullptr;    // the widget, unless it is a result
    HeldImage edge, halo;
    bool glowing = false;
    float glowStrength = 0;
};

using TilePointer = std::unique_ptr<RenderedMatch2Element>;

struct GridElementHolder
{
    TilePointer tile;
};

}

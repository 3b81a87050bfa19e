#pragma once

#include "media/ImageManager.h"
#include "minigames/MatchElements.h"
#include "minigames/RenderedElement.h"

#include <memory>

class TileWidget;

namespace qv_directmatch
{

// An element of the swapping game: as it lies on the field, or as the result of a reaction, on its base.
class RenderedMatch2Element : public RenderedElement
{
public:
    explicit RenderedMatch2Element(const RozevOrezElement& element, bool isResult = false);

    void setElement(const RozevOrezElement* newElement);    // null: it shows nothing
    void glow() { glowing = true; }                         // until it rests

    void drawLight();    // on the glass behind all tiles
    void update(float seconds) override;

    float light = 0;    // 0 to 1, for effects

private:
    void drawWidget() override;

    const bool isResult;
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

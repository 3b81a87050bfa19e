/*
 * Keeps tiles that were taken off the field, updates and draws them, and counts as finished when
 * all their effectors are. Subclasses add tiles through hold() or holdResult().
 */
#include "minigames/directmatch/FieldAction.h"

#include "minigames/directmatch/LayoutMatchDirect.h"

#include <algorithm>

namespace qv_directmatch
{

void TilesAction::update(float seconds)
{
    for (const TilePointer& tile : tiles)
        tile->update(seconds);
}

bool TilesAction::isFinished() const
{
    return std::ranges::all_of(tiles, [](const TilePointer& tile) { return tile->areEffectorsFinished(); });
}

void TilesAction::drawLight()
{
    for (const TilePointer& tile : tiles)
        tile->drawLight();
}

void TilesAction::draw()
{
    for (const TilePointer& tile : tiles)
        tile->draw();
}

RenderedMatch2Element& TilesAction::hold(TilePointer tile)
{
    // The reference outlives later calls of hold(): a growing vector moves the pointers, not the
    // tiles.
    return *tiles.emplace_back(std::move(tile));
}

RenderedMatch2Element& TilesAction::holdResult(const std::string& element, const ofPoint& place)
{
    RenderedMatch2Element& tile =
        hold(std::make_unique<RenderedMatch2Element>(screen.rules.getTileElement(element), true));
    tile.setPosition(place);
    return tile;
}

}

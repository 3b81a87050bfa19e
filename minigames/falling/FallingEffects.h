#pragma once

#include "media/ImageManager.h"
#include "media/graphic/Graphic.h"
#include "minigames/falling/RenderedFallingElement.h"

#include <memory>
#include <string>
#include <vector>

// What the player sees when tiles of the falling game react, burst and go. Whatever has left the field lives here until
// its effects are over.
class FallingEffects
{
public:
    using Graphics = std::vector<std::unique_ptr<graphic::Graphic>>;
    using Tile = std::unique_ptr<RenderedFallingElement>;

    static constexpr int replacedAlpha = 127;    // of a result that has not settled yet
    static constexpr float settleHoldTime = 0.5f;

    explicit FallingEffects(graphic::GraphicsContainer& sparks) : sparks(sparks) {}    // who are somebody else's

    void loadImages();
    void releaseImages();

    void add(Tile tile);    // stays until its effects are over
    void clear();
    void update(float seconds);
    bool isOver() const { return dyingTiles.empty() && dyingGraphics.empty(); }
    void drawBelowTiles();
    void drawAboveTiles();

    // The landed tile and its neighbour squeeze each other and give way to the result. How long that takes.
    float playReactionEffect(RenderedFallingElement& landed, RenderedFallingElement& neighbour,
                             RenderedFallingElement& result);
    // Another one is pressed against its side (see PressAgainstWallEffector) by a copy of the landed tile.
    void playPressEffect(RenderedFallingElement& old, Tile pusher, RenderedFallingElement& result, float duration,
                         int side);
    void showPoints(const std::string& text, const ofPoint& place);
    void showFind(RenderedFallingElement& result);    // a new one: light as soon as it is there
    // One that gets no place on the field.
    void showFind(const RozevOrezElement* element, const ofPoint& place, float delay);
    void showFallTrace(const RenderedFallingElement& tile, float bottom);

    void clearLevel(std::vector<Tile> tiles);    // they whirl away
    void endGame(std::vector<Tile> tiles);       // they drop out of sight

    void hintTile(RenderedFallingElement& tile);    // it shines and shakes
    static void pulseTile(RenderedFallingElement& tile, float scale);
    static void blastTile(RenderedFallingElement& tile, int direction);    // -1 to the left, 1 to the right
    static void settleReplacedTile(RenderedFallingElement& tile);
    static void vanishFinalTile(RenderedFallingElement& tile);
    static void holdGraphic(graphic::Graphic& graphic, float start);    // counts as moving for a while longer

private:
    struct Puff
    {
        float start, full, end;    // seconds
        int alpha;
        float turn, lastTurn;
    };
    void addSmoke(const ofPoint& place, const Puff& puff);
    void addLight(const ofPoint& place);

    Graphics dyingTiles, dyingGraphics;    // above and below those on the field
    graphic::GraphicsContainer glow;       // on the glass, below all tiles
    graphic::GraphicsContainer& sparks;
    std::vector<HeldImage> smokeImages;
    HeldImage fallTraceImage, glowImage;
};

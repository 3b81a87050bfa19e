/*
 * Hangs timed effectors on the falling game's tiles and pictures. Tiles still on the field are
 * passed by reference and stay owned elsewhere; what has left it is handed over into dyingTiles or
 * dyingGraphics, where update() advances it and erases it once its effectors are finished. The
 * drawing is split in two so that the field's own tiles can be drawn between those lists. Images
 * come from loadImages(), and graphics built on them have to be gone before releaseImages() lets
 * go of them.
 */
#include "minigames/falling/FallingEffects.h"

#include "core/Random.h"
#include "framework/Graphics.h"
#include "framework/ScreenMetrics.h"
#include "media/FontManager.h"
#include "media/graphic/Effectors.h"
#include "minigames/directmatch/ReactionLight.h"
#include "minigames/falling/EltsGrid.h"

#include <algorithm>
#include <cmath>
#include <functional>

namespace
{

void fadeGraphic(graphic::Graphic& graphic, float start, float end, float from, float to)
{
    graphic.addEffector(new graphic::AlphaEffector(start, end, false, from, to));
}

// Axis 0 scales along x and 1 along y, as playReactionEffect() picks them from the side on which
// two tiles touch.
void scaleGraphic(graphic::Graphic& graphic, float start, float end, float from, float to, int axis = 2)
{
    graphic.addEffector(new graphic::ScaleEffector(start, end, false, from, to, axis));
}

void turnGraphic(graphic::Graphic& graphic, float start, float end, float from, float to)
{
    graphic.addEffector(new graphic::RotateEffector(start, end, false, from, to));
}

void moveGraphic(graphic::Graphic& graphic, float start, float end, const ofPoint& to,
                 graphic::Modifier modifier = nullptr)
{
    // The path begins where the graphic is at the time of this call, not when the effector starts,
    // so the position has to be set first.
    const ofPoint from = graphic.position;
    graphic.addEffector(new graphic::MoveEffector(start, end, false, from.x, from.y, to.x, to.y, modifier));
}

// Readable on whatever lies below.
class PointsText : public graphic::StupidText
{
public:
    using StupidText::StupidText;

    // Draws the text eight times in a dark colour, each copy shifted by 2 in another direction,
    // and then once in its own colour on top. The dark copies take over the current alpha, so the
    // outline fades together with the text.
    void drawSelf() override
    {
        constexpr float outline = 2;
        const ofColor light = color;
        setColor(0x12, 0x1A, 0x40, light.a);
        for (int i = 0; i < 8; ++i)
        {
            const ofPoint shift = vectorFromAngle(i * 45) * outline;
            ofPushMatrix();
            ofTranslate(shift.x, shift.y);
            StupidText::drawSelf();
            ofPopMatrix();
        }
        // setColor() has overwritten the member. Unless it is put back, the text on top would be
        // dark as well, and so would the next frame's.
        color = light;
        StupidText::drawSelf();
    }
};

// Does something once.
class Moment : public graphic::Effector
{
public:
    // Start and end are the same time, so the effector has no span in which to change anything;
    // the work is done in onFinish(), on the graphic it was added to.
    Moment(float time, std::function<void(graphic::Graphic&)> action) : Effector(time, time), action(std::move(action))
    {
    }
    void onFinish() override { action(*target); }

private:
    std::function<void(graphic::Graphic&)> action;
};

// Swaps 1 with 2 and 3 with 4, while 0, no side at all, stays 0. The side serves as an index, so
// it must lie between 0 and 4.
int oppositeSide(int side)
{
    constexpr int opposites[] = {0, 2, 1, 4, 3};
    return opposites[side];
}

}

void FallingEffects::loadImages()
{
    // Loading again starts from an empty list, so no smoke picture is held twice. One that cannot
    // be had is left out, which may leave the list empty; addSmoke() checks for that.
    smokeImages.clear();
    for (const char* name : {"minigames/smoke01.png", "minigames/smoke02.png"})
        if (HeldImage image = holdImage(name))
            smokeImages.push_back(std::move(image));
    fallTraceImage = holdImage("minigames/fall_trace.png");
    glowImage = holdImage("match/tile_glow.png");
}

void FallingEffects::releaseImages()
{
    // Smoke and traces were built with bare pointers taken from the holders below, so they go
    // before the holders do.
    clear();
    smokeImages.clear();
    fallTraceImage = nullptr;
    glowImage = nullptr;
}

// What has left the field

void FallingEffects::add(Tile tile)
{
    // Null is accepted because FallingTile::land() hands over its aim, which drop() may already
    // have taken away.
    if (tile)
        dyingTiles.push_back(std::move(tile));
}

void FallingEffects::clear()
{
    dyingTiles.clear();
    dyingGraphics.clear();
}

void FallingEffects::update(float seconds)
{
    for (Graphics* graphics : {&dyingTiles, &dyingGraphics})
    {
        // Actions of a Moment can run in here. They must not add to the list being walked, since a
        // growing vector invalidates the loop's iterators; addLight() fills the glow and spark
        // containers instead.
        for (const auto& graphic : *graphics)
            graphic->update(seconds);
        std::erase_if(*graphics, [](const auto& graphic) { return graphic->areEffectorsFinished(); });
    }
    glow.update(seconds);
}

void FallingEffects::drawBelowTiles()
{
    glow.drawAll();
    for (const auto& graphic : dyingGraphics)
        graphic->draw();
}

void FallingEffects::drawAboveTiles()
{
    for (const auto& graphic : dyingTiles)
        graphic->draw();
}

// Reactions

float FallingEffects::playReactionEffect(RenderedFallingElement& landed, RenderedFallingElement& neighbour,
                                         RenderedFallingElement& result)
{
    constexpr float press = 0.5f, duration = 1;
    // land() leaves a tile gliding and shaking. Those effects are brought to their end before
    // positions are read and new ones are added.
    landed.finishEffectors();
    neighbour.finishEffectors();

    const ofPoint place = neighbour.position;
    // Points from the landed tile to its neighbour. Each tile is squeezed to half its size, so
    // centres a quarter of a width from the middle would make the halves just touch; 4 less on
    // both sides lets them overlap by 8. With a width of 80 the way is 16 long.
    const ofPoint way = normalizeVector(place - landed.position) * (EltsGrid::tileWidth * 0.25f - 4);
    // No horizontal distance means one lies above the other, so they are squeezed in height,
    // otherwise in width.
    const int axis = way.x == 0 ? 1 : 0;
    result.setPosition(place);
    result.setAlpha(0);

    moveGraphic(landed, 0, press, place - way);
    moveGraphic(neighbour, 0, press, place + way);
    for (RenderedFallingElement* tile : {&landed, &neighbour})
    {
        scaleGraphic(*tile, 0, press, 1, 0.5f, axis);
        fadeGraphic(*tile, press, duration, 255, 0);
    }
    addSmoke(place, {0.25f, duration, 1.2f, 255, pi, pi});
    // The result comes up as the two tiles fade, from 0.5 to 1 second, but only to half strength.
    // settleReplacedTile() later takes it on to 255.
    fadeGraphic(result, press, duration, 0, replacedAlpha);
    // Keeps the result's effectors unfinished until 1.5 seconds, though the returned duration is
    // 1.
    holdGraphic(result, duration);
    return duration;
}

void FallingEffects::playPressEffect(RenderedFallingElement& old, Tile pusher, RenderedFallingElement& result,
                                     float duration, int side)
{
    constexpr float compression = 1, wallFactor = 0.75f, stopProgress = 0.5f;
    const float half = duration / 2;
    const ofPoint place = result.position;
    // Side 0 means that there is nothing to be pressed against: the tile then merely fades in the
    // second half.
    const auto press = [&](RenderedFallingElement& tile, const ofPoint& point, int wallSide, bool reversed)
    {
        if (wallSide != 0)
            tile.addEffector(new graphic::PressAgainstWallEffector(0, duration, false, point.x, point.y, wallSide,
                                                                   compression, reversed, wallFactor, stopProgress));
        fadeGraphic(tile, half, duration, 255, 0);
    };

    old.finishEffectors();
    press(old, old.position, side, false);
    // The pusher acts where the result will be, against the opposite side and reversed, so that it
    // mirrors the old tile.
    press(*pusher, place, oppositeSide(side), true);
    // The pusher fades in during the first half and out during the second, through press(). With a
    // duration of 1 that is 0 to 0.5 and 0.5 to 1. This has to be set up before add() takes the
    // pointer away.
    fadeGraphic(*pusher, 0, half, 0, 255);
    add(std::move(pusher));

    const auto smallTurn = [] { return randomFloat() * pi * 0.1f; };
    addSmoke(place, {half / 2, duration, duration * 1.2f, 178, smallTurn(), smallTurn()});
    fadeGraphic(result, half, duration, 0, replacedAlpha);
    scaleGraphic(result, half, duration, 0, 1);
}

void FallingEffects::addSmoke(const ofPoint& place, const Puff& puff)
{
    if (smokeImages.empty())
        return;
    auto smoke = std::make_unique<graphic::RenderedImage>(pickRandom(smokeImages).get());
    smoke->setPosition(place);
    // Nothing touches the alpha before puff.start, so without this the smoke would be visible
    // while it waits.
    smoke->setAlpha(0);
    fadeGraphic(*smoke, puff.start, puff.full, 0, puff.alpha);
    scaleGraphic(*smoke, puff.start, puff.full, 0.4f, 1);
    turnGraphic(*smoke, puff.start, puff.full, 0, puff.turn);
    // The second phase takes up alpha, scale and turn where the first left them, so nothing jumps
    // at puff.full. For a reaction the smoke grows from 0.25 to 1 second and has shrunk to nothing
    // at 1.2.
    fadeGraphic(*smoke, puff.full, puff.end, puff.alpha, 0);
    scaleGraphic(*smoke, puff.full, puff.end, 1, 0);
    turnGraphic(*smoke, puff.full, puff.end, puff.turn, puff.lastTurn);
    dyingTiles.push_back(std::move(smoke));
}

void FallingEffects::hintTile(RenderedFallingElement& tile)
{
    constexpr float angle = 0.0349f, end = 1.1f;
    tile.addEffector(new graphic::ShakeEffector(0, 0.4f, false, angle));
    tile.addEffector(new graphic::ShakeEffector(0.7f, end, false, angle));

    // This local picture hides the member container of the same name. It becomes a child of the
    // tile and so moves with it, and is marked for removal when the hint ends at 1.1 seconds.
    auto* glow = new graphic::RenderedImage(glowImage.get());
    glow->setScale(0.5f);    // drawn as large as the tile's picture
    fadeGraphic(*glow, 0, 0.15f, 0, 255);
    fadeGraphic(*glow, end - 0.15f, end, 255, 0);
    glow->addEffector(new Moment(end, [](graphic::Graphic& graphic) { graphic.markedForRemoval = true; }));
    tile.children.push_back(glow);
}

void FallingEffects::pulseTile(RenderedFallingElement& tile, float toScale)
{
    tile.finishEffectors();
    scaleGraphic(tile, 0, 0.7f, 1, toScale);
}

void FallingEffects::blastTile(RenderedFallingElement& tile, int direction)
{
    const float end = 0.95f + 0.05f * randomFloat(), start = 0.7f + 0.2f * randomFloat();
    // The target is an absolute x, not a distance from the tile: with a design width of 1000 and a
    // tile width of 80 it is -1080 or 1080. That is out of sight from any column.
    const float farAway = ScreenMetrics::instance().designWidth + EltsGrid::tileWidth;
    moveGraphic(tile, start, end, {direction * farAway, tile.position.y}, graphic::modifiers::SinExpand);
    // Ends last, at 1.7 seconds, so the tile's effectors are still unfinished for a while after it
    // has flown off.
    tile.addEffector(new graphic::ShakeEffector(0.7f, 1.7f, false, ofPoint{0, 4}, ofPoint{0, 12.5836f}));
    turnGraphic(tile, 0.7f + 0.5f * randomFloat(), 1.2f, 0, -1.58f * direction);
}

void FallingEffects::settleReplacedTile(RenderedFallingElement& tile)
{
    // Starts from the alpha the tile has now, usually replacedAlpha, so it does not flicker if it
    // is at another value.
    fadeGraphic(tile, 0, 0.15f, tile.color.a, 255);
}

void FallingEffects::vanishFinalTile(RenderedFallingElement& tile)
{
    scaleGraphic(tile, 0, 0.3f, 1, 0.2f);
    fadeGraphic(tile, 0, 0.3f, tile.color.a, 0);
}

void FallingEffects::holdGraphic(graphic::Graphic& graphic, float start)
{
    // A plain Effector changes nothing in the picture; it just takes time.
    graphic.addEffector(new graphic::Effector(start, start + settleHoldTime));
}

// Points and traces

void FallingEffects::showPoints(const std::string& text, const ofPoint& place)
{
    const FontManager* fonts = getFontManager();
    auto points = std::make_unique<PointsText>(fonts ? fonts->getFont("button_large") : nullptr, text);
    points->setColor(0xFF, 0xC6, 0x5C, 0);
    points->setPosition(place);
    // Rises by 80, as y grows downwards. The text is fully visible from 0.5 to 2.5 seconds and
    // gone at 3.
    moveGraphic(*points, 0, 3, place - ofPoint{0, 80}, graphic::modifiers::SinDiminish);
    fadeGraphic(*points, 0, 0.5f, 0, 255);
    fadeGraphic(*points, 2.5f, 3, 255, 0);
    dyingTiles.push_back(std::move(points));
}

void FallingEffects::showFind(RenderedFallingElement& result)
{
    constexpr float start = 0.9f;
    // The position is read when the moment comes, not now. The action holds this object, which
    // therefore has to outlive the tile's effector.
    result.addEffector(new Moment(start, [this](graphic::Graphic& graphic) { addLight(graphic.position); }));
}

void FallingEffects::showFind(const RozevOrezElement* element, const ofPoint& place, float delay)
{
    // With no delay the tile appears at 0.9, is full at 1.2, starts to fade at 2.2 and is gone at
    // 2.6 seconds.
    const float start = delay + 0.9f, shown = start + 0.3f, leaving = start + 1.3f, end = leaving + 0.4f;
    auto find = std::make_unique<RenderedFallingElement>(element);
    find->setPosition(place);
    // The larger y is the lower place, so a find near the top stops at the height of the first row
    // instead of rising beyond it.
    const float height = std::max(place.y - 40, EltsGrid::cellPosition({0, 0}).y);    // below the points, and in sight
    moveGraphic(*find, start, end, {place.x, height}, graphic::modifiers::SinDiminish);
    scaleGraphic(*find, start, shown, 0.4f, 1.15f);
    // Goes from 0 to 0 to keep the tile invisible during the wait.
    fadeGraphic(*find, 0, start, 0, 0);
    fadeGraphic(*find, start, shown, 0, 255);
    fadeGraphic(*find, leaving, end, 255, 0);
    find->addEffector(new Moment(start, [this, place](graphic::Graphic&) { addLight(place); }));
    add(std::move(find));
}

void FallingEffects::addLight(const ofPoint& place)
{
    qv_directmatch::addReactionLight(glow, sparks, place);
}

void FallingEffects::showFallTrace(const RenderedFallingElement& tile, float bottom)
{
    if (!fallTraceImage)
        return;
    auto trace = std::make_unique<graphic::RenderedImage>(fallTraceImage.get());
    // Measured from where the tile is now, so this has to be called before the tile moves. From a
    // top of 100 to a bottom of 300 the trace is 200 high and centred at 200.
    const float height = bottom - tile.topLeft.y;
    trace->setPosition({tile.topLeft.x + tile.getWidth() / 2.0f, tile.topLeft.y + height / 2});
    trace->setScaleX(static_cast<float>(tile.getWidth()) / trace->getWidth());
    trace->setScaleY(height / trace->getHeight());
    trace->setAlpha(0);
    fadeGraphic(*trace, 0, 0.07f, 0, 255);
    fadeGraphic(*trace, 0.07f, 0.34f, 255, 0);
    dyingGraphics.push_back(std::move(trace));
}

// The end of a level and of the game

void FallingEffects::clearLevel(std::vector<Tile> tiles)
{
    constexpr float factor = 0.5f, duration = 2 * factor;
    float start = 0;
    for (Tile& tile : tiles)
    {
        // Up to two full turns either way.
        turnGraphic(*tile, start, start + duration, 0, randomFloat(-4 * pi, 4 * pi));
        scaleGraphic(*tile, start, start + duration, 1, 0.1f);
        fadeGraphic(*tile, start, start + duration, tile->color.a, 0);
        // Each tile starts 0.03 seconds after the one before; the tenth begins at 0.27 and is gone
        // at 1.27.
        start += 0.06f * factor;
        add(std::move(tile));
    }
}

void FallingEffects::endGame(std::vector<Tile> tiles)
{
    constexpr float factor = 0.5f;
    // What is invisible now may still be waiting for its start, like a delayed find. It is dropped
    // so that it does not turn up during the ending.
    std::erase_if(dyingTiles, [](const auto& graphic) { return graphic->color.a <= 0; });
    for (auto& graphic : dyingTiles)
    {
        fadeGraphic(*graphic, 0, 0.5f, graphic->color.a, 0);
        dyingGraphics.push_back(std::move(graphic));
    }
    // The loop has moved the pointers out and left nulls behind, which update() and the drawing
    // would dereference. The list must also be empty before the falling tiles are added to it.
    dyingTiles.clear();

    float delay = 0;
    for (Tile& tile : tiles)
    {
        // Ends glides and fades first, so that the drop starts from a settled position and alpha.
        tile->finishEffectors();
        const float start = delay + 0.4f * factor * randomFloat(), end = start + 2 * factor;
        const float height = ScreenMetrics::instance().designHeight;
        // A whole design height further down is below the screen, whichever row the tile starts
        // from.
        moveGraphic(*tile, start, end, tile->position + ofPoint{0, height}, graphic::modifiers::SinExpand);
        scaleGraphic(*tile, start, end, 1, 0.6f);
        fadeGraphic(*tile, start, end, tile->color.a, 0);
        delay += 0.06f * factor;
        add(std::move(tile));
    }
}

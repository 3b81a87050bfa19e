/*
 * Builds tile movements out of overlapping move, scale, rotate and light effectors. A bump is
 * described by a Push, worked out by lunge for the tile that strikes or by recoil for the one
 * struck, then played by pushOut and pushBack, which mirror each other. Bumps and wobbles read the
 * tile's position when they are called, not when they start, so a whole sequence has to be added
 * while the tile is at rest.
 */
#include "minigames/directmatch/TileEffects.h"

#include "minigames/directmatch/MatchField.h"

#include <cmath>

namespace qv_directmatch
{

using graphic::AlphaEffector, graphic::Effector, graphic::Graphic, graphic::Modifier, graphic::MoveEffector;
using graphic::RotateEffector, graphic::ScaleEffector;
namespace modifiers = graphic::modifiers;

namespace
{

constexpr float bumpSquash = 0.45f, bumpStretch = 1.2f;
constexpr float bumpWobble = 13;

// How near two tiles come to each other.
constexpr ofPoint bumpOffset = {MatchField::cellWidth * 0.1875f, MatchField::cellHeight * 0.1875f};

// Up to `scale` along each axis on which the points differ: the way from a to b.
ofPoint directionTo(const ofPoint& a, const ofPoint& b, const ofPoint& scale)
{
    // Differences below this count as none: copysign turns even 0 into 1 or -1, which would push
    // tiles of one row up or down as well. From (0, 0) to (52, 0) with a scale of (10, 10) the
    // result is (10, 0).
    constexpr float smallest = 0.0001f;
    const auto signOf = [](float way) { return std::abs(way) < smallest ? 0.0f : std::copysign(1.0f, way); };
    return {signOf(b.x - a.x) * scale.x, signOf(b.y - a.y) * scale.y};
}

void addMove(Graphic& graphic, float start, float end, const ofPoint& from, const ofPoint& to, Modifier modifier)
{
    graphic.addEffector(new MoveEffector(start, end, false, from.x, from.y, to.x, to.y, modifier));
}

void addScale(Graphic& graphic, float start, float end, float from, float to, Modifier modifier, int axis = 2)
{
    graphic.addEffector(new ScaleEffector(start, end, false, from, to, axis, modifier));
}

Push lunge(const Graphic& graphic, float delay, float duration, const ofPoint& target)
{
    const ofPoint from = graphic.position;
    // Stops short of the target by 0.1875 of a cell, so a tile one cell away travels 0.8125 of it.
    const ofPoint to = target - directionTo(from, target, bumpOffset);
    return {isHorizontal(from, target), duration, delay, bumpSquash, from, to};
}

Push recoil(const Graphic& graphic, float delay, float duration, const ofPoint& source)
{
    const ofPoint from = graphic.position;
    const ofPoint to = from - directionTo(from, source, bumpOffset);
    return {isHorizontal(from, source), duration, delay, bumpSquash, from, to};
}

// Lights up while its tile swells.
class LightEffector : public Effector
{
public:
    using Effector::Effector;
    void apply() override
    {
        constexpr float brightest = 0.6f;
        // The cast is unchecked, so this effector must sit on a RenderedMatch2Element. As the part
        // runs from 0 to 1, the light climbs from 0 to 0.6 halfway and falls to 0 again.
        static_cast<RenderedMatch2Element*>(target)->light = brightest * std::sin(getPart() * pi);
    }
    Effector* clone() const override { return new LightEffector(*this); }
};

}

bool isHorizontal(const ofPoint& a, const ofPoint& b)
{
    // Equal distances, and thus two equal points, count as vertical.
    return std::abs(b.y - a.y) < std::abs(b.x - a.x);
}

// Bumps

void pushOut(Graphic& graphic, const Push& push)
{
    const float start = push.delay, end = start + push.duration;
    addMove(graphic, start, end, push.from, push.to, modifiers::SinDiminish);
    addScale(graphic, start, end, 1, push.squash, modifiers::SinDiminish, push.horizontal ? 0 : 1);
    addScale(graphic, start, end, 1, bumpStretch, modifiers::SinDiminish, push.horizontal ? 1 : 0);
}

// Begins with the place and scales at which pushOut ended, so the delay must be the end of that
// first half or the tile jumps.
void pushBack(Graphic& graphic, const Push& push)
{
    const float start = push.delay, end = start + push.duration;
    addMove(graphic, start, end, push.to, push.from, modifiers::SinExpand);
    addScale(graphic, start, end, push.squash, 1, modifiers::SinExpand, push.horizontal ? 0 : 1);
    addScale(graphic, start, end, bumpStretch, 1, modifiers::SinExpand, push.horizontal ? 1 : 0);
}

void lungeToward(Graphic& graphic, float duration, const ofPoint& target)
{
    pushOut(graphic, lunge(graphic, 0, duration, target));
}

void lungeBack(Graphic& graphic, float delay, float duration, const ofPoint& target)
{
    pushBack(graphic, lunge(graphic, delay, duration, target));
}

void recoilFrom(Graphic& graphic, float duration, const ofPoint& source)
{
    pushOut(graphic, recoil(graphic, 0, duration, source));
}

void recoilBack(Graphic& graphic, float delay, float duration, const ofPoint& source)
{
    pushBack(graphic, recoil(graphic, delay, duration, source));
}

// Swings out by the amplitude, back past the rest point by half of it, and home again. With 13
// that is 13 away from the source, 6.5 towards it, then 0, reached after a quarter, three quarters
// and all of the duration.
void wobbleFrom(Graphic& graphic, float start, float duration, float amplitude, const ofPoint& source)
{
    const ofPoint rest = graphic.position;
    const ofPoint away = directionTo(source, rest, {amplitude, amplitude});
    const ofPoint back = away * -0.5f;
    const float quarter = duration / 4;
    addMove(graphic, start, start + quarter, rest, rest + away, modifiers::SinDiminish);
    addMove(graphic, start + quarter, start + 3 * quarter, rest + away, rest + back, modifiers::FullArc);
    addMove(graphic, start + 3 * quarter, start + duration, rest + back, rest, modifiers::FullArc);
}

void mergeInto(Graphic& a, Graphic& b)
{
    const ofPoint source = a.position;
    lungeToward(a, 0.25f, b.position);
    recoilFrom(b, 0.25f, source);
}

void bumpInto(Graphic& graphic, const ofPoint& target)
{
    lungeToward(graphic, 0.125f, target);
    lungeBack(graphic, 0.125f, 0.125f, target);
}

void bumpedBy(Graphic& graphic, const ofPoint& source)
{
    recoilFrom(graphic, 0.125f, source);
    recoilBack(graphic, 0.125f, 0.125f, source);
    // Starts at 0.25 s, just as the recoil's two halves of 0.125 s are over.
    wobbleAfterBump(graphic, source);
}

void wobbleAfterBump(Graphic& graphic, const ofPoint& source)
{
    wobbleFrom(graphic, 0.25f, 0.125f, bumpWobble, source);
}

// Alone

void landingBounce(Graphic& graphic)
{
    const ofPoint rest = graphic.position, pressed = rest + ofPoint{0, 13};
    // Both are end times, not lengths: each half takes 0.0625 s.
    constexpr float down = 0.0625f, up = 0.125f;
    addMove(graphic, 0, down, rest, pressed, modifiers::SinDiminish);
    addScale(graphic, 0, down, 1, 0.75f, modifiers::SinDiminish, 1);
    addScale(graphic, 0, down, 1, 1.2f, modifiers::SinDiminish, 0);
    addMove(graphic, down, up, pressed, rest, modifiers::FullArc);
    addScale(graphic, down, up, 0.75f, 1, modifiers::FullArc, 1);
    addScale(graphic, down, up, 1.2f, 1, modifiers::FullArc, 0);
}

void popIn(Graphic& graphic)
{
    addScale(graphic, 0, 0.25f, 1.5f, 1, modifiers::SinDiminish);
}

void shrinkAway(Graphic& graphic)
{
    addScale(graphic, 0, 0.25f, 1, 0.01f, modifiers::SinDiminish);
}

void burstAway(RenderedMatch2Element& tile, float delay, float turns)
{
    const float swollen = delay + 0.25f, gone = delay + 0.625f;
    addScale(tile, delay, swollen, 1, 1.5f, modifiers::SinDiminish);
    addScale(tile, swollen, gone, 1.5f, 0.01f, modifiers::SinDiminish);
    // Spins while shrinking, not while swelling; turns of 1 runs the angle up to 8 pi, four full
    // circles in radians.
    tile.addEffector(new RotateEffector(swollen, gone, false, 0, turns * 8 * pi, modifiers::SinDiminish));
    tile.addEffector(new LightEffector(delay, gone));
}

void hintNudge(RenderedMatch2Element& a, RenderedMatch2Element& b)
{
    const ofPoint placeA = a.position, placeB = b.position;
    const bool horizontal = isHorizontal(placeA, placeB);
    const auto nudge = [&](RenderedMatch2Element& tile, const ofPoint& place, float way, const ofPoint& other)
    {
        // The way is from a to b for both tiles: a moves 14 towards b while b gives way by 7.
        Push push{horizontal, 0.25f, 0, 0.875f, place, place + directionTo(placeA, placeB, {way, way})};
        pushOut(tile, push);
        // The same push serves for the way back once its delay is the end of the first half; the
        // wobble then fills 0.5 s to 1 s.
        push.delay = 0.25f;
        pushBack(tile, push);
        wobbleFrom(tile, 0.5f, 0.5f, 7, other);
        tile.addEffector(new Effector(1, 2));    // busy that long
        tile.glow();
    };
    nudge(a, placeA, 14, placeB);
    nudge(b, placeB, 7, placeA);
}

void resetTile(RenderedMatch2Element* tile, const ofPoint& place)
{
    if (!tile)
        return;
    // Comes first, or effectors still running would change the values set below again.
    tile->clearEffectors();
    tile->setScale(1);
    tile->setRotation(0);
    tile->setPosition(place);
    tile->light = 0;
}

// Results of a reaction

void showResults(const Tiles& results, const std::vector<Tiles>& armsBefore, const std::vector<Tiles>& armsAfter,
                 const ofPoint& place)
{
    constexpr float resultStep = 0.375f, resultTime = 0.5f, tileStep = 0.125f;
    float start = 0;
    for (RenderedMatch2Element* result : results)
    {
        result->setPosition(place);
        // Later results wait unseen at the same place: alpha stays 0 until an effector of no
        // length makes them opaque at their start.
        if (result != results.front())
        {
            result->setAlpha(0);
            result->addEffector(new AlphaEffector(start, start, false, 255, 255));
        }
        addScale(*result, start, start + resultTime, 1.5f, 0.01f, modifiers::SinDiminish);
        start += resultStep;
    }

    // The loop leaves start one step beyond the last result. Three results start at 0, 0.375 and
    // 0.75 s and leave 1.125, so the arms begin at 0.75, together with the last result.
    const float lastResult = start - resultStep;
    for (const Tiles& arm : armsBefore)
        for (size_t i = 0; i < arm.size(); ++i)
            burstAway(*arm[arm.size() - 1 - i], lastResult + tileStep * i, -1);
    for (const Tiles& arm : armsAfter)
        for (size_t i = 0; i < arm.size(); ++i)
            burstAway(*arm[i], lastResult + tileStep * i, 1);
}

// A chosen tile

ShakeEffector::ShakeEffector() : Effector(0, 1, true), fromAngle(-pi / 16), toAngle(pi / 16) {}

void ShakeEffector::apply()
{
    // 1.0f keeps this from being an integer division, which would give 0.
    const float cycle = 1.0f / cyclesPerSecond;
    const float part = std::fmod(clock, cycle) / cycle;
    // A zigzag between the two angles: part 0 gives -pi / 16, 0.25 gives 0, 0.5 gives pi / 16 and
    // 0.75 gives 0 again.
    target->setRotation(std::lerp(fromAngle, toAngle, part < 0.5f ? part * 2 : 2 - part * 2));
}

Effector* ShakeEffector::clone() const
{
    return new ShakeEffector(*this);
}

}

#pragma once

#include "media/graphic/Effectors.h"
#include "minigames/directmatch/RenderedMatch2Element.h"

#include <vector>

// How tiles move. Each adds effectors, whose times are seconds from now, and removes none. Bumps squash a tile along
// their way and stretch it across. "Horizontal" is the way between points that differ more in x than in y.
namespace qv_directmatch
{

using Tiles = std::vector<RenderedMatch2Element*>;

bool isHorizontal(const ofPoint& a, const ofPoint& b);

// The two halves of every bump.
struct Push
{
    bool horizontal;
    float duration, delay, squash;
    ofPoint from, to;
};
void pushOut(graphic::Graphic& graphic, const Push& push);
void pushBack(graphic::Graphic& graphic, const Push& push);

void lungeToward(graphic::Graphic& graphic, float duration, const ofPoint& target);
void lungeBack(graphic::Graphic& graphic, float delay, float duration, const ofPoint& target);
void recoilFrom(graphic::Graphic& graphic, float duration, const ofPoint& source);
void recoilBack(graphic::Graphic& graphic, float delay, float duration, const ofPoint& source);
void wobbleFrom(graphic::Graphic& graphic, float start, float duration, float amplitude, const ofPoint& source);

void mergeInto(graphic::Graphic& a, graphic::Graphic& b);                  // a into b; neither comes back
void bumpInto(graphic::Graphic& graphic, const ofPoint& target);           // and back
void bumpedBy(graphic::Graphic& graphic, const ofPoint& source);           // gives way, comes back, wobbles
void wobbleAfterBump(graphic::Graphic& graphic, const ofPoint& source);    // for the one that has bumped
void landingBounce(graphic::Graphic& graphic);
void popIn(graphic::Graphic& graphic);
void shrinkAway(graphic::Graphic& graphic);
void burstAway(RenderedMatch2Element& tile, float delay, float turns);    // the sign of the turns is their direction
void hintNudge(RenderedMatch2Element& a, RenderedMatch2Element& b);       // a wants to b
void resetTile(RenderedMatch2Element* tile, const ofPoint& place);        // at rest there, at once

// The results show one after another where the reaction was, then the arms burst away from there outwards: those in
// front of it from the last tile on, those behind it from the first.
void showResults(const Tiles& results, const std::vector<Tiles>& armsBefore, const std::vector<Tiles>& armsAfter,
                 const ofPoint& place);

// Rocks a chosen tile until its effectors are cleared.
class ShakeEffector : public graphic::Effector
{
public:
    ShakeEffector();
    void apply() override;
    Effector* clone() const override;

private:
    float fromAngle, toAngle;
    int cyclesPerSecond = 8;
};

}

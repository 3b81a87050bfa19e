/*
 * Carries out a swap. Both actions take the two tiles from the field and animate them; when they
 * rest, finish() either puts them back or passes them to resolveReaction(). That applies the
 * reaction to the main game, opens its results, scores and starts the action that shows them.
 * Until then, both cells stay empty.
 */
#include "minigames/directmatch/MatchActions.h"

#include "media/sound/SoundManager.h"
#include "minigames/directmatch/LayoutMatchDirect.h"
#include "minigames/directmatch/ResultActions.h"
#include "minigames/directmatch/TileEffects.h"

namespace qv_directmatch
{

UnsuccessfullMatchAction::UnsuccessfullMatchAction(LayoutMatchDirect& screen, const Cell& a, const Cell& b)
    : TilesAction(screen), cellA(a), cellB(b)
{
    screen.tutorial.requestStep("nomatch");
    RenderedMatch2Element& tileA = hold(screen.field.takeTile(a));
    RenderedMatch2Element& tileB = hold(screen.field.takeTile(b));
    // A copy, because the position of tile A changes as it moves, while tile B needs the place
    // from which it was hit.
    const ofPoint placeA = tileA.position;
    bumpInto(tileA, tileB.position);
    wobbleAfterBump(tileA, tileB.position);
    bumpedBy(tileB, placeA);
}

void UnsuccessfullMatchAction::finish()
{
    playSoundIfEnabled("no");
    // The constructor held A first and B second, so the indices match the cells.
    screen.field.putTile(cellA, std::move(tiles[0]));
    screen.field.putTile(cellB, std::move(tiles[1]));
}

SuccessfullMatchAction::SuccessfullMatchAction(LayoutMatchDirect& screen, const Cell& a, const Cell& b)
    : TilesAction(screen), cellA(a), cellB(b)
{
    // A swap by the player begins a new chain.
    screen.chainCounter = 0;
    screen.tutorial.requestStep("match");
    RenderedMatch2Element& tileA = hold(screen.field.takeTile(a));
    RenderedMatch2Element& tileB = hold(screen.field.takeTile(b));
    mergeInto(tileA, tileB);
}

void SuccessfullMatchAction::finish()
{
    resolveReaction(screen, *tiles[0], *tiles[1], cellB, cellA);
}

void resolveReaction(LayoutMatchDirect& screen, const RenderedMatch2Element& tileA, const RenderedMatch2Element& tileB,
                     const Cell& cellB, const Cell& cellA)
{
    constexpr int newElementPoints = 100;

    const RozevOrezReaction* reaction = screen.rules.findReaction(tileA.getName(), tileB.getName());
    if (!reaction)
        return;

    applyReactionToMainGame(*screen.getGame(), *reaction);
    const int opened = screen.openReactionResults(*reaction);
    playSoundIfEnabled(opened > 0 ? "new_element" : "old_element");
    // Two new elements give 200 points, known ones none.
    if (opened > 0)
        screen.addScore(newElementPoints * opened);
    screen.showReaction(MatchField::cellCentre(cellB));

    // Unused results are empty, so the first empty one tells how many there are. One or three
    // results start from cell B, two are given both cells.
    const auto& [source1, source2, first, second, third] = *reaction;
    if (second.empty())
        screen.startAction(std::make_unique<SingleReactionResultAction>(screen, first, cellB));
    else if (third.empty())
        screen.startAction(std::make_unique<DoubleReactionResultAction>(screen, first, second, cellA, cellB));
    else
        screen.startAction(std::make_unique<TripleReactionResultAction>(screen, first, second, third, cellB));
}

}

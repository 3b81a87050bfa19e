/*
 * Plays what follows a reaction, as actions that hold the tiles involved until they are done. A
 * single result pops in, then finish() counts the neighbours it reacts with and starts the action
 * for none, one or several; the latter two end in resolveReaction(), which carries the chain on.
 * Two or three results clear lines instead. Actions address their tiles by index, so the order in
 * which they are taken hold of matters.
 */
#include "minigames/directmatch/ResultActions.h"

#include "minigames/directmatch/LayoutMatchDirect.h"
#include "minigames/directmatch/MatchActions.h"

#include <cstdlib>

namespace qv_directmatch
{

// One result

SingleReactionResultAction::SingleReactionResultAction(LayoutMatchDirect& screen, const std::string& element,
                                                       const Cell& cell)
    : TilesAction(screen), cell(cell)
{
    // Reads the chain before finish() adds this result's partners to it: with a counter of 2 the
    // result earns 30.
    screen.addScore(10 * (screen.chainCounter + 1));
    popIn(holdResult(element, MatchField::cellCentre(cell)));
}

void SingleReactionResultAction::finish()
{
    // Taken out of this action first, because the next one becomes its owner.
    TilePointer result = std::move(tiles[0]);
    std::vector<Cell> partners;
    for (const Cell& direction : neighbourDirections)
        if (const RenderedMatch2Element* neighbour = screen.field.getTile(cell + direction))
            if (screen.rules.findReaction(result->getName(), neighbour->getName()))
                partners.push_back(cell + direction);

    // Each partner counts, so a result that meets three raises the score of later results by 30.
    screen.chainCounter += static_cast<int>(partners.size());
    std::unique_ptr<FieldAction> next;
    if (partners.empty())
        next = std::make_unique<NoMatchWithReactionResultAction>(screen, std::move(result));
    else if (partners.size() == 1)
        next = std::make_unique<SingleMatchWithReactionResultAction>(screen, cell, std::move(result), partners[0]);
    else
        next = std::make_unique<MultipleMatchWithReactionResultAction>(screen, cell, std::move(result), partners);
    screen.startAction(std::move(next));
}

NoMatchWithReactionResultAction::NoMatchWithReactionResultAction(LayoutMatchDirect& screen, TilePointer result)
    : TilesAction(screen)
{
    shrinkAway(hold(std::move(result)));
}

// It reacts with one neighbour

SingleMatchWithReactionResultAction::SingleMatchWithReactionResultAction(LayoutMatchDirect& screen, const Cell& cell,
                                                                         TilePointer result, const Cell& neighbourCell)
    : TilesAction(screen), cell(cell), neighbourCell(neighbourCell)
{
    screen.tutorial.requestStep("chain");
    // The result has to be tile 0 and the neighbour tile 1, as knock() and finish() rely on it.
    hold(std::move(result));
    hold(screen.field.takeTile(neighbourCell));
    knock();
}

void SingleMatchWithReactionResultAction::knock()
{
    RenderedMatch2Element& result = *tiles[0];
    // Goes on from the direction where the last call stopped and returns after one bump, so that
    // update() can wait for it to end. If the partner comes third, after a tile and an empty cell,
    // the first call bumps and the second one merges.
    while (nextDirection < neighbourDirections.size())
    {
        const Cell other = cell + neighbourDirections[nextDirection++];
        // Tested before the field is asked, since the partner has been taken from it and its cell
        // would seem empty.
        if (other == neighbourCell)
        {
            // Marks the end: later calls of knock() do nothing, and isFinished() now waits only
            // for the merging.
            nextDirection = neighbourDirections.size();
            resetTile(&result, MatchField::cellCentre(cell));
            mergeInto(result, *tiles[1]);
        }
        else if (RenderedMatch2Element* stranger = screen.field.getTile(other))
        {
            // Both return to their centres first, so that the bump is aimed from true positions
            // and not from what an earlier bump left.
            resetTile(stranger, MatchField::cellCentre(other));
            resetTile(&result, MatchField::cellCentre(cell));
            bumpedBy(*stranger, result.position);
            bumpInto(result, stranger->position);
            return;
        }
    }
}

void SingleMatchWithReactionResultAction::update(float seconds)
{
    // Comes before the base's update, so a new bump or merge starts to move in the same frame.
    if (tiles[0]->areEffectorsFinished())
        knock();
    TilesAction::update(seconds);
}

bool SingleMatchWithReactionResultAction::isFinished() const
{
    // Finished effectors alone are not enough, as they also occur between two bumps.
    return nextDirection == neighbourDirections.size() && tiles[0]->areEffectorsFinished();
}

void SingleMatchWithReactionResultAction::finish()
{
    resolveReaction(screen, *tiles[0], *tiles[1], neighbourCell, cell);
}

// With several

MultipleMatchWithReactionResultAction::MultipleMatchWithReactionResultAction(LayoutMatchDirect& screen,
                                                                             const Cell& cell, TilePointer result,
                                                                             const std::vector<Cell>& neighbourCells)
    : TilesAction(screen), cell(cell), neighbourCells(neighbourCells)
{
    screen.tutorial.requestStep("chain");
    // All neighbours come before any copy, which puts neighbour i at i and its copy at i + the
    // number of neighbours.
    for (const Cell& neighbour : neighbourCells)
        hold(screen.field.takeTile(neighbour));

    const ofPoint place = MatchField::cellCentre(cell);
    // Kept now, because the first round below gives the result away and later rounds make copies
    // by name.
    const std::string element = result->getName();
    for (size_t i = 0; i < neighbourCells.size(); ++i)
    {
        RenderedMatch2Element& copy = result ? hold(std::move(result)) : holdResult(element, place);
        resetTile(&copy, place);
        mergeInto(copy, *tiles[i]);
    }
}

void MultipleMatchWithReactionResultAction::finish()
{
    // With three neighbours the pairs are 3 and 0, 4 and 1, 5 and 2.
    for (size_t i = 0; i < neighbourCells.size(); ++i)
        resolveReaction(screen, *tiles[neighbourCells.size() + i], *tiles[i], neighbourCells[i], cell);
}

// Several results

Tiles LineClearingAction::takeLine(Cell first, const Cell& way, int count)
{
    Tiles line;
    // takeTile() returns null for an empty cell, so the line can be shorter than count.
    for (; count > 0; --count, first = first + way)
        if (TilePointer tile = screen.field.takeTile(first))
            line.push_back(&hold(std::move(tile)));
    return line;
}

void LineClearingAction::start(const std::vector<std::string>& results, const std::vector<Tiles>& armsBefore,
                               const std::vector<Tiles>& armsAfter, const Cell& cell, int bonusTiles)
{
    screen.tutorial.requestStep("rockz");
    // Must come before the results are held, which would count as cleared tiles. Four tiles with a
    // bonus of 3 earn 70.
    screen.addScore((static_cast<int>(tiles.size()) + bonusTiles) * 10);

    const ofPoint place = MatchField::cellCentre(cell);
    Tiles shown;
    for (const std::string& result : results)
        shown.push_back(&holdResult(result, place));
    showResults(shown, armsBefore, armsAfter, place);
}

DoubleReactionResultAction::DoubleReactionResultAction(LayoutMatchDirect& screen, const std::string& first,
                                                       const std::string& second, const Cell& a, const Cell& b)
    : LineClearingAction(screen)
{
    // The line runs the way the two cells lie: a = {3, 2} and b = {4, 2} differ in column, so row
    // 2 is cleared, in columns 0 to 2 and then 3 to 5.
    const bool alongRow = std::abs(a.column - b.column) > std::abs(a.row - b.row);
    const Cell start = alongRow ? Cell{0, a.row} : Cell{a.column, 0}, way = alongRow ? Cell{1, 0} : Cell{0, 1};
    const int before = alongRow ? a.column : a.row;
    const int length = alongRow ? MatchField::columns : MatchField::rows;
    const Tiles tilesBefore = takeLine(start, way, before);
    const Tiles tilesAfter = takeLine(a, way, length - before);
    // The local start hides the method, hence this->. The results appear at b, although the line
    // is divided at a.
    this->start({first, second}, {tilesBefore}, {tilesAfter}, b, 3);
}

TripleReactionResultAction::TripleReactionResultAction(LayoutMatchDirect& screen, const std::string& first,
                                                       const std::string& second, const std::string& third,
                                                       const Cell& cell)
    : LineClearingAction(screen)
{
    const Cell right = {1, 0}, down = {0, 1};
    const Tiles leftTiles = takeLine({0, cell.row}, right, cell.column);
    // Cell itself belongs to this arm. It is empty by the time downTiles is taken, so its tile is
    // not counted twice: at most 6 + 7 - 1 = 12 tiles, worth (12 + 15) * 10 = 270.
    const Tiles rightTiles = takeLine(cell, right, MatchField::columns - cell.column);
    const Tiles upTiles = takeLine({cell.column, 0}, down, cell.row);
    const Tiles downTiles = takeLine(cell, down, MatchField::rows - cell.row);
    start({first, second, third}, {leftTiles, upTiles}, {rightTiles, downTiles}, cell, 15);
}

}

/*
 * Brings loose tiles down a cell at a time and lets a tile that has come to rest react with its
 * neighbours. update() first starts falls, then moves tiles and looks again at results that have
 * waited long enough. A tile that lands goes to resolve(), which gathers the possible reactions
 * and then either blasts whole rows or turns neighbours into results. Tiles that leave the grid
 * are handed to the effects, which own them from then on, and their cells may be blocked
 * meanwhile. Points pile up in the progress until showScorePopup() shows and clears them.
 */
#include "minigames/falling/LandingRules.h"

#include "media/sound/SoundManager.h"
#include "minigames/falling/FallingTile.h"
#include "minigames/falling/IMTGame.h"
#include "minigames/falling/TargetElement.h"

#include <algorithm>
#include <utility>

// Coming down

void LandingRules::update(float seconds)
{
    // Row numbers grow downwards, so this goes from the bottom up: a tile is looked at after the
    // one beneath it has had its chance to start falling. Tiles that start here already move in
    // the second pass below.
    for (Cell cell = {grid.height - 1, 0}; cell.row >= 0; --cell.row)
        for (cell.column = 0; cell.column < grid.width; ++cell.column)
        {
            float& blockTime = grid.at(cell).blockTime;
            blockTime = std::max(blockTime - seconds, 0.0f);
            startFallIfUnsupported(cell);
        }
    grid.forEachCell(
        [&](const Cell& cell)
        {
            if (grid.getTile(cell))
                updateTile(cell, seconds);
        });
}

void LandingRules::updateTile(const Cell& cell, float seconds)
{
    RenderedFallingElement& tile = *grid.getTile(cell);
    tile.update(seconds);
    if (tile.flags & RenderedFallingElement::Falling)
        return fall(cell, seconds);

    // Effects may have carried the tile off its place. It is put back once they have finished, as
    // doing it sooner would cut into their movement.
    if (const ofPoint place = EltsGrid::cellPosition(cell); tile.position != place && tile.areEffectorsFinished())
        tile.setPosition(place);
    if (tile.flags & RenderedFallingElement::Replaced)
        updateReplacedTile(cell);
}

void LandingRules::fall(const Cell& cell, float seconds)
{
    // Until its position reaches the cell below, the tile still counts as being in the upper one.
    // The step is capped at the place below, so a long frame cannot carry it past a cell: at 150
    // units a second, 0.1 seconds move it 15 units at most.
    constexpr float dropSpeed = 150, dropGlide = 240;    // together they take a tile evenly through several cells
    RenderedFallingElement& tile = *grid.getTile(cell);
    const Cell below = {cell.row + 1, cell.column};
    const ofPoint place = EltsGrid::cellPosition(below);
    const ofPoint next = {tile.position.x, std::min(tile.position.y + dropSpeed * seconds, place.y)};
    if (grid.cellAt(next) != below)
        return tile.setPosition(next);

    // The grid takes over the new cell as soon as the tile crosses the border. Its position then
    // jumps to the middle of the move's end, while glideTo() lets the picture catch up.
    grid.land(below);
    tile.glideTo(place, dropGlide);
    // With nothing beneath, the tile goes straight on to the next cell and does not react on the
    // way.
    if (startFallIfUnsupported(below))
        resolve(below);
}

// The result of a reaction waits for a while. Then it reacts again, stays, or goes when nothing can be made of it.
void LandingRules::updateReplacedTile(const Cell& cell)
{
    constexpr float waitTime = 1.5f, vanishTime = 0.4f;
    RenderedFallingElement& tile = *grid.getTile(cell);
    // The order matters: resolve() changes the field, so it may run only when the wait is over. If
    // it has caused something, the tile has left its cell, and nothing below may touch it. While
    // effects still run, the attempt is repeated in the next frame.
    if (tile.replacedTime <= waitTime || resolve(cell) != Nothing || !tile.areEffectorsFinished())
        return;

    // Without the flag updateTile() no longer comes here, so the tile's fate is decided once.
    tile.flags &= ~RenderedFallingElement::Replaced;
    if (!progress.book.hasNoPartners(tile.getName()))
        return FallingEffects::settleReplacedTile(tile);
    FallingEffects::vanishFinalTile(tile);
    effects.add(grid.takeOut(cell));
    grid.block(cell, vanishTime);
}

// False means that this very call has set the tile falling. An empty cell, a tile already on its
// way and a busy one all give true, so callers must not take true as proof of a tile at rest.
bool LandingRules::startFallIfUnsupported(const Cell& cell)
{
    RenderedFallingElement* tile = grid.getTile(cell);
    if (!tile || (tile->flags & RenderedFallingElement::Falling) || tile->busyTime > 0 || grid.isSupported(cell))
        return true;
    if (fallingTile.isIn({cell.row + 1, cell.column}))
        return true;    // the player's tile goes first
    if (!(tile->flags & RenderedFallingElement::Replaced))
        tile->finishEffectors();
    grid.startFall(cell);
    return false;
}

// Reactions

LandingRules::Landing LandingRules::resolve(const Cell& landed)
{
    // Outcomes are decided by how many settled neighbours react. If two of two do, 30 and then 150
    // points are added and the rows blast. If two of three do, it is 30 points and ordinary
    // reactions.
    constexpr int pointsForOne = 10, pointsForTwo = 30, pointsForBlast = 150;
    if (!grid.isSettled(landed))
        return Nothing;

    RenderedFallingElement& tile = *grid.getTile(landed);
    std::vector<Cell> settled = grid.neighbours(landed);
    // Tiles that are not settled are dropped first, so they neither react nor stand in the way of
    // a blast.
    std::erase_if(settled, [this](const Cell& cell) { return !grid.isSettled(cell); });
    std::vector<Change> changes;
    std::vector<Find> finds;
    for (const Cell& cell : settled)
        if (const auto* reaction = progress.book.findReaction(tile.getName(), grid.getTile(cell)->getName());
            reaction && progress.book.resultsAllowed(*reaction))
        {
            // The neighbour turns into the first result, while all that the reaction newly opens
            // is kept to be shown later, when the field has its final tiles.
            changes.push_back({cell, reaction->result1});
            for (const RozevOrezElement* element : applyReaction(*reaction))
                finds.push_back({cell, element});
        }
    if (changes.empty())
        return Nothing;

    tile.flags &= ~RenderedFallingElement::Replaced;
    const size_t reactingCount = changes.size();
    if (reactingCount <= 2)
        progress.addPoints(reactingCount == 1 ? pointsForOne : pointsForTwo);
    if (reactingCount >= 2 && reactingCount == settled.size())
    {
        blastRows(landed, changes);
        progress.addPoints(pointsForBlast);
        showScorePopup(changes);
        showFinds(finds);
        return Blast;
    }

    if (!target.name.empty() && std::ranges::count(changes, target.name, &Change::result) > 0)
        makeTarget();
    spreadResults(landed, settled, changes);
    replaceTiles(landed, changes, reactingCount);
    showFinds(finds);
    return Reactions;
}

void LandingRules::showFinds(const std::vector<Find>& finds)
{
    constexpr float interval = 0.5f;
    float delay = 0;
    for (const auto& [cell, element] : finds)
    {
        RenderedFallingElement* result = grid.getTile(cell);
        // After a blast the cell is empty, and an element without partners will soon vanish, so
        // such finds are shown apart from the field. These follow one another: three of them start
        // after 0, 0.5 and 1 second.
        const bool stays =
            result && result->getElement() == element && !progress.book.hasNoPartners(element->definition.name);
        if (stays)
            effects.showFind(*result);
        else
            effects.showFind(element, EltsGrid::cellPosition(cell), std::exchange(delay, delay + interval));
    }
}

// The result takes hold of all tiles of the same element that hang together with one that reacts, and of neighbours
// like the landed one.
void LandingRules::spreadResults(const Cell& landed, const std::vector<Cell>& settled,
                                 std::vector<Change>& changes) const
{
    const auto nameIn = [this](const Cell& cell) -> const std::string& { return grid.getTile(cell)->getName(); };
    const auto isNew = [&](const Cell& cell)
    { return cell != landed && std::ranges::count(changes, cell, &Change::cell) == 0; };

    // Neighbours like the landed tile have no reaction of their own here, so they take the result
    // of the first change.
    for (const Cell& cell : settled)
        if (isNew(cell) && nameIn(cell) == nameIn(landed))
            changes.push_back({cell, changes.front().result});
    // The list grows while it is walked, hence the index and the copy: push_back() may move the
    // entries. isNew() admits a cell once, which ends the loop. New entries go to the back, so the
    // first reactingCount ones remain the direct reactions, as replaceTiles() expects.
    for (size_t i = 0; i < changes.size(); ++i)
    {
        const Change from = changes[i];
        for (const Cell& cell : grid.neighbours(from.cell))
            if (grid.isSettled(cell) && isNew(cell) && nameIn(cell) == nameIn(from.cell))
                changes.push_back({cell, from.result});
    }
}

void LandingRules::replaceTiles(const Cell& landed, const std::vector<Change>& changes, size_t reactingCount)
{
    constexpr float duration = 1, restTime = 0.2f;
    // Must be read before the loop, whose first round takes the landed tile out of the grid.
    const RozevOrezElement* const pusher = grid.getTile(landed)->getElement();
    int side = 0;
    for (size_t i = 0; i < changes.size(); ++i)
    {
        const auto& [cell, resultName] = changes[i];
        if (i == reactingCount)
            showScorePopup(changes);    // what the further ones earn shows next time

        auto old = grid.takeOut(cell);
        auto result = std::make_unique<RenderedFallingElement>(progress.book.findElement(resultName));
        result->markReplaced();
        result->setPosition(EltsGrid::cellPosition(cell));
        result->setAlpha(0);
        // A tile from the sky has 0, so its result gets 2, and the result of that one 3.
        // addChainPoints() counts the replaced tile, which gives 0, 20 and then 30 points.
        result->chainCount = std::max(old->chainCount, 1) + 1;
        addChainPoints(*old);

        // Seen from the landed tile: 1 is left, 2 right, 3 below and 4 above. Tiles reached by
        // spreading keep the side of the last direct reaction.
        if (i < reactingCount)
            side = cell.row == landed.row ? (cell.column < landed.column ? 1 : 2) : (cell.row > landed.row ? 3 : 4);
        // The landed tile exists once, so it plays its part in the first change, and the others
        // get copies of it. The result stays busy, and the landed cell blocked, until the effect
        // and a short rest are over.
        if (i == 0)
        {
            auto tile = grid.takeOut(landed);
            result->busyTime = effects.playReactionEffect(*tile, *old, *result) + restTime;
            grid.block(landed, result->busyTime);
            effects.add(std::move(tile));
        }
        else
        {
            effects.playPressEffect(*old, std::make_unique<RenderedFallingElement>(pusher), *result, duration, side);
            if (i >= reactingCount)
                FallingEffects::holdGraphic(*result, duration);
        }
        effects.add(std::move(old));
        grid.put(cell, std::move(result));
    }
    // Nothing has spread, so the loop never reached the index at which it shows the points.
    if (reactingCount == changes.size())
        showScorePopup(changes);
}

void LandingRules::blastRows(const Cell& landed, const std::vector<Change>& reacting)
{
    constexpr float blockTime = 1.2f;
    const auto isReacting = [&](const Cell& cell) { return std::ranges::count(reacting, cell, &Change::cell) > 0; };

    std::vector<Cell> anchors;    // one for each row: from there its tiles fly apart
    const auto addRow = [&](const Cell& anchor)
    {
        if (std::ranges::count(anchors, anchor.row, &Cell::row) == 0)
            anchors.push_back(anchor);
    };
    for (const Change& change : reacting)
    {
        // In its own row the landed tile is the centre, even if a neighbour there reacts. With it
        // in column 3, columns 0 to 2 fly left and the rest right.
        addRow(change.cell.row == landed.row ? landed : change.cell);
        FallingEffects::pulseTile(*grid.getTile(change.cell), 1.3f);
    }
    addRow(landed);

    for (const Cell& anchor : anchors)
        for (Cell cell = {anchor.row, 0}; cell.column < grid.width; ++cell.column)
            if (auto tile = grid.takeOut(cell))
            {
                // Reacting tiles keep the pulse that was started above.
                if (!isReacting(cell))
                    tile->finishEffectors();
                if (cell == landed)
                    FallingEffects::pulseTile(*tile, 1.1f);
                FallingEffects::blastTile(*tile, cell.column < anchor.column ? -1 : 1);
                grid.block(cell, blockTime);
                effects.add(std::move(tile));
            }
    playSoundIfEnabled("match_blast");
}

std::vector<const RozevOrezElement*> LandingRules::applyReaction(const RozevOrezReaction& reaction)
{
    game.makeInPackage(reaction);
    std::vector<const RozevOrezElement*> finds = progress.openResults(reaction);
    if (!finds.empty())
    {
        playSoundIfEnabled("new_element");
        game.sendOpenElementEvent(true);
    }
    return finds;
}

// Points

void LandingRules::makeTarget()
{
    constexpr int pointsForTarget = 300;
    target.choose(progress.book.foundNames(), progress.book.reactions);
    progress.addPoints(pointsForTarget);
}

void LandingRules::addChainPoints(const RenderedFallingElement& replaced)
{
    constexpr int pointsForLink = 10;
    progress.addPoints(replaced.chainCount * pointsForLink);
}

void LandingRules::showScorePopup(const std::vector<Change>& changes)
{
    if (changes.empty() || progress.pendingPoints < 1)
        return;
    const auto row = [](const Change& change) { return change.cell.row; };
    const auto column = [](const Change& change) { return change.cell.column; };
    const auto [top, bottom] = std::ranges::minmax(changes, {}, row);
    const auto [left, right] = std::ranges::minmax(changes, {}, column);
    // Whole-number division: rows 4 and 5 give row 4.
    const Cell middle = {(row(top) + row(bottom)) / 2, (column(left) + column(right)) / 2};
    effects.showPoints("+" + std::to_string(std::exchange(progress.pendingPoints, 0)), EltsGrid::cellPosition(middle));
    game.sendScoreEvent(true);
}

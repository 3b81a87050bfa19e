// Which element comes next: one with many partners in reach while the game is easy, one with few later on.
#include "core/Random.h"
#include "minigames/falling/RozevOrez.h"
#include "minigames/falling/SlotEvent.h"

#include <algorithm>
#include <iterator>
#include <map>
#include <set>

// Sorts the candidates by how many kinds of element in reach they react with, lets the difficulty
// pick one of these groups, then draws at random within it.
std::string RozevOrez::chooseNextElement(const std::vector<std::string>& candidates) const
{
    if (candidates.empty())
    {
        const auto& elements = progress.book.elements;
        return elements.empty() ? "" : std::next(elements.begin(), randomIndex(elements.size()))->first;
    }

    std::vector<Cell> start;
    for (Cell cell; cell.column < grid.width; ++cell.column)
        if (grid.isFree(cell))
            start.push_back(cell);
    // A set, so three Water tiles in reach count as one partner.
    std::set<std::string> inReach;
    for (const Cell& cell : grid.reachableTiles(start))
        if (grid.hasLandingSpotBeside(cell) && progress.book.isAllowed(grid.getTile(cell)->getName()))
            inReach.insert(grid.getTile(cell)->getName());

    std::map<int, std::set<std::string>> groups;    // by the number of partners in reach
    for (const std::string& candidate : candidates)
    {
        const auto reacts = [&](const std::string& name)
        { return progress.book.findReaction(candidate, name) != nullptr; };
        groups[std::ranges::count_if(inReach, reacts)].insert(candidate);
    }

    constexpr float scatter = 0.33f;
    // The map runs from the fewest partners to the most. With three groups last is 2: at
    // difficulty 0 chosen lies between 1.34 and 2.66, at 1 between -0.66 and 0.66. Rounding can
    // thus leave the range, and the clamp brings it back.
    const int last = static_cast<int>(groups.size()) - 1;
    const float chosen = (randomFloat(-1, 1) * scatter + (1 - difficulty)) * last;
    const auto& group = std::next(groups.begin(), std::clamp(roundToInt(chosen), 0, last))->second;
    return *std::next(group.begin(), randomIndex(group.size()));
}

float RozevOrez::computeDifficulty() const
{
    constexpr float longTime = 180, dropWeight = 0.4f;
    const RozevOrezLevel* level = progress.currentLevel();
    if (!level)
        return 0;
    int free = 0;
    for (int column = 0; column < grid.width; ++column)
        free += grid.countFree(column);
    // Time counts in full from 180 seconds on. After 90 seconds, with 2 of 4 found, no hard drops
    // and 21 of 42 cells free, the mean is (0.5 + 0.5 + 0 + 0.5) / 4 = 0.375, unless the level's
    // limit is lower.
    const float time = std::min(progress.playedTime / longTime, 1.0f);
    const float found = static_cast<float>(progress.openedCount) / std::max(level->target, 1);
    const float space = static_cast<float>(free) / (grid.width * grid.height);
    return std::min((time + found + hardDrops.before * dropWeight + space) / 4, level->maxDifficulty);
}

void RozevOrez::updateSlots()
{
    // The end of the list goes to slot 0: of three elements, the one at index 2.
    const int count = nextElements.size();
    for (int i = 0; i < count; ++i)
        sendSlotEvent(i, nextElements[count - 1 - i]);
}

void RozevOrez::sendSlotEvent(int index, const std::string& name)
{
    sendToSlot("e_mt_slot_" + std::to_string(index), this, name);
}

/*
 * Keeps a queue of up to three coming elements and shows it in the layout's slots. takeNext()
 * hands out the front one and has refillQueue() add another, which chooseNextElement() picks by
 * the difficulty and by how many partners the field offers. Apart from clear(), changes to the
 * queue are sent to the slots at once. startLevel() has to fill the queue before anything can be
 * taken or swapped.
 */
#include "minigames/falling/Supply.h"

#include "core/Random.h"
#include "minigames/falling/EltsGrid.h"
#include "minigames/falling/FallingProgress.h"
#include "minigames/falling/IMTGame.h"
#include "minigames/falling/Pace.h"
#include "minigames/falling/SlotEvent.h"
#include "ui/Widget.h"

#include <algorithm>
#include <iterator>
#include <map>
#include <set>
#include <utility>

static constexpr int queueLength = 3;

void Supply::startLevel()
{
    nextElements.clear();
    for (int i = 0; i < queueLength; ++i)
        refillQueue();
}

std::string Supply::takeNext()
{
    if (nextElements.empty())
        return "";
    const std::string next = nextElements.front();
    nextElements.erase(nextElements.begin());
    refillQueue();
    return next;
}

std::string Supply::swapNext(const std::string& element)
{
    // The front of a full queue stands in the last slot, number 2, because updateSlots() fills the
    // slots from the back of the queue.
    sendSlotEvent(queueLength - 1, element);
    return std::exchange(nextElements.front(), element);
}

void Supply::refillQueue()
{
    std::vector<std::string> candidates = progress.usefulElements;
    std::erase_if(candidates, [this](const std::string& name)
                  { return !progress.book.isAllowed(name) || std::ranges::count(nextElements, name) > 0; });
    if (const std::string next = chooseNextElement(candidates); !next.empty())
        nextElements.push_back(next);
    updateSlots();
}

// The choice

std::string Supply::chooseNextElement(const std::vector<std::string>& candidates) const
{
    // When the filter leaves nothing, any element of the book will do, even one that is already
    // waiting.
    if (candidates.empty())
    {
        const MatchElements& elements = progress.book.elements;
        return elements.empty() ? "" : pickRandom(elements).first;
    }

    const std::set<std::string> inReach = findElementsInReach();
    std::map<int, std::set<std::string>> groups;    // by the number of partners in reach
    for (const std::string& candidate : candidates)
    {
        const auto reacts = [&](const std::string& name)
        { return progress.book.findReaction(candidate, name) != nullptr; };
        groups[std::ranges::count_if(inReach, reacts)].insert(candidate);
    }

    constexpr float scatter = 0.33f;
    const int last = static_cast<int>(groups.size()) - 1;
    // Difficulty 0 aims at the group with the most partners, 1 at the one with the fewest. With
    // five groups and difficulty 0.25, chosen lies between 1.68 and 4.32, so groups 2 to 4 can
    // come up; the clamp catches what the scatter pushes past either end.
    const float chosen = (randomFloat(-1, 1) * scatter + (1 - pace.getDifficulty())) * last;
    const auto& group = std::next(groups.begin(), std::clamp(roundToInt(chosen), 0, last))->second;
    return pickRandom(group);
}

// Those of the tiles beside which one that comes from above could land.
std::set<std::string> Supply::findElementsInReach() const
{
    std::vector<Cell> start;
    for (Cell cell; cell.column < grid.width; ++cell.column)
        if (grid.isFree(cell))
            start.push_back(cell);
    std::set<std::string> names;
    for (const Cell& cell : grid.reachableTiles(start))
        if (grid.hasLandingSpotBeside(cell) && progress.book.isAllowed(grid.getTile(cell)->getName()))
            names.insert(grid.getTile(cell)->getName());
    // Several tiles of one kind count as one partner. With nothing in reach all candidates share
    // the group 0, and the choice is purely random.
    return names;
}

// What the layout shows

void Supply::updateSlots()
{
    const int count = nextElements.size();
    for (int i = 0; i < count; ++i)
        sendSlotEvent(i, nextElements[count - 1 - i]);
}

void Supply::sendSlotEvent(int index, const std::string& name)
{
    sendToSlot("e_mt_slot_" + std::to_string(index), game.getWidget(), name);
}

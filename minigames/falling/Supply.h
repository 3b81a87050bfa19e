#pragma once

#include <set>
#include <string>
#include <vector>

class EltsGrid;
class FallingProgress;
class IMTGame;
class Pace;

// The elements that fall next, which wait in sight of the player.
class Supply
{
public:
    Supply(IMTGame& game, const EltsGrid& grid, const FallingProgress& progress, const Pace& pace)
        : game(game), grid(grid), progress(progress), pace(pace)
    {
    }

    void startLevel();
    void clear() { nextElements.clear(); }
    std::string takeNext();                              // another joins the queue; "": it is empty
    std::string swapNext(const std::string& element);    // for the next one
    const std::vector<std::string>& getNextElements() const { return nextElements; }    // the next one first

    // One with many partners in reach while the game is easy, one with few later on.
    std::string chooseNextElement(const std::vector<std::string>& candidates) const;

private:
    void refillQueue();
    void updateSlots();
    void sendSlotEvent(int index, const std::string& name);
    std::set<std::string> findElementsInReach() const;

    IMTGame& game;
    const EltsGrid& grid;
    const FallingProgress& progress;
    const Pace& pace;
    std::vector<std::string> nextElements;
};

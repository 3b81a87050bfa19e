#pragma once

#include "minigames/falling/ReactionBook.h"

#include <string>
#include <vector>

class Game;
class KeyValueMap;

struct RozevOrezLevel
{
    std::string name;
    int target = 0;             // elements to be found
    float maxDifficulty = 1;    // 0 to 1
    std::string info;           // shown when it begins
    bool completed = false;
};

// How far the player has come in the falling game: found elements, levels, points.
class FallingProgress
{
public:
    void newGame(const std::vector<std::string>& startElements);
    void restartLevel();
    void completeLevel();
    int countFoundAtLevelStart() const;    // what a restart leaves

    const RozevOrezLevel* currentLevel() const;    // the last one when all are completed; null: there are none
    bool isFirstLevel() const { return currentLevel() == levels.data(); }
    bool isTargetReached() const;
    bool allLevelsCompleted() const;

    std::vector<const RozevOrezElement*> openResults(const RozevOrezReaction& reaction);    // the new ones
    void addPoints(int points);

    void save(KeyValueMap& save) const;
    bool load(const KeyValueMap& save, const Game& game);    // false: there is nothing to go on with

    ReactionBook book;
    std::vector<std::string> usefulElements;    // found ones that may fall
    int openedCount = 0;                        // found ones
    int score = 0;
    int pendingPoints = 0;    // not shown yet
    float playedTime = 0;     // seconds in this level

private:
    void buildLevels();
    void setFoundElements(const std::vector<std::string>& names);
    bool openElement(const std::string& name);    // whether it is new
    std::vector<std::string> foundAndWithheldNames() const;

    std::vector<RozevOrezLevel> levels;
    std::vector<std::string> openAtLevelStart;    // what a restart of the level goes back to
    int scoreAtLevelStart = 0;
    std::vector<std::string> withheldElements;    // found, but hidden by the kids-safe option
    std::string swapElement;                      // only kept with the save
};

#pragma once

#include "minigames/falling/EltsGrid.h"
#include "minigames/falling/FallingEffects.h"
#include "minigames/falling/FallingProgress.h"

#include <string>
#include <vector>

class FallingTile;
class IMTGame;
class TargetElement;

// What happens in the field by itself: tiles without support come down, and one that has come to rest changes the
// neighbours that it reacts with.
class LandingRules
{
public:
    enum Landing    // what it has caused
    {
        Nothing = 0,
        Blast = 1,
        Reactions = 2
    };

    LandingRules(IMTGame& game, EltsGrid& grid, FallingProgress& progress, FallingEffects& effects,
                 TargetElement& target, const FallingTile& fallingTile)
        : game(game), grid(grid), progress(progress), effects(effects), target(target), fallingTile(fallingTile)
    {
    }

    void update(float seconds);
    Landing resolve(const Cell& landed);

private:
    struct Change    // of the tile in a cell into another element
    {
        Cell cell;
        std::string result;
    };
    struct Find    // a new element
    {
        Cell cell;    // where it was made
        const RozevOrezElement* element;
    };

    // Coming down
    void updateTile(const Cell& cell, float seconds);
    void fall(const Cell& cell, float seconds);
    void updateReplacedTile(const Cell& cell);
    bool startFallIfUnsupported(const Cell& cell);    // whether the tile stays

    // Reactions
    void showFinds(const std::vector<Find>& finds);
    void blastRows(const Cell& landed, const std::vector<Change>& reacting);
    void spreadResults(const Cell& landed, const std::vector<Cell>& settled, std::vector<Change>& changes) const;
    void replaceTiles(const Cell& landed, const std::vector<Change>& changes, size_t reactingCount);
    std::vector<const RozevOrezElement*> applyReaction(const RozevOrezReaction& reaction);    // what is new
    void makeTarget();
    void addChainPoints(const RenderedFallingElement& replaced);
    void showScorePopup(const std::vector<Change>& changes);

    IMTGame& game;
    EltsGrid& grid;
    FallingProgress& progress;
    FallingEffects& effects;
    TargetElement& target;
    const FallingTile& fallingTile;    // goes first
};

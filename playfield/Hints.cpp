/*
 * Picks which result and which two elements a hint speaks of, and tells the player when no hint
 * can be given.
 */
#include "playfield/Hints.h"

#include "media/sound/SoundManager.h"
#include "ui/Screens.h"

std::string chooseHintedElement(const Game& game, const ReactionResult& result)
{
    for (const std::string& name : result.names)
        if (!game.getOpenedElements().contains(name))
            return name;
    // Reached when all results are opened already. The caller must pass at least one name.
    return *result.names.begin();
}

std::vector<const Game::ElementInfo*> findHintedPair(const Game& game, const ReactionSource& source)
{
    const Game::ElementMap& elements = game.getAvailableElements();
    std::vector<const Game::ElementInfo*> pair;
    for (const std::string& name : source.names)
        if (const auto element = elements.find(name); element != elements.end() && pair.size() < 2)
            pair.push_back(element->second);
    // With only one of the two available there is nothing to try, so half a pair counts as none.
    if (pair.size() < 2)
        pair.clear();
    return pair;
}

void refuseHint(const Game* game)
{
    playSoundIfEnabled("no");
    const bool isDeadEnd = game && game->usesUpElements();
    showMessageBox(nullptr, 0, isDeadEnd ? "HINT_PUZZLE_DEADEND" : "HINT_NO_ELEMENTS_CANT_DO", "DISMISS");
}

// The game as a text of names and values, which is saved with its package.
#include "core/KeyValueMap.h"
#include "core/Random.h"
#include "core/Strings.h"
#include "game/state/Game.h"
#include "minigames/falling/RozevOrez.h"

#include <algorithm>

// loadGame wants this very version, so changing it makes the game refuse what was saved before.
static const std::string fallingSaveVersion = "1.6", listSeparator = "`";

void RozevOrez::saveGame()
{
    std::vector<std::string> contents, flags;
    // An empty cell gets an entry too, because loadTiles finds the cell by its place in the list:
    // both walk the grid with forEachCell.
    grid.forEachCell(
        [&](const Cell& cell)
        {
            const RenderedFallingElement* tile = grid.getTile(cell);
            contents.push_back(tile ? tile->getName() : "");
            flags.push_back(tile ? std::to_string(tile->flags) : "");
        });

    KeyValueMap save;
    save.setString("version", fallingSaveVersion);
    save.setInt("gridWidth", grid.width);
    save.setInt("gridHeight", grid.height);
    save.setList("contents", contents, listSeparator);
    save.setList("flags", flags, listSeparator);
    progress.save(save);
    if (const std::string steps = tutorial.completedSteps(listSeparator); !steps.empty())
        save.setString("tutorial", steps);
    game->set("userData", save.toString());
    game->save();
}

bool RozevOrez::loadGame()
{
    if (!game->has("userData"))
        return false;
    const KeyValueMap save(game->get("userData"));
    const bool isKnown =
        save.getString("version") == fallingSaveVersion || save.getString("formatVersion") == fallingSaveVersion;
    // Nothing has been changed up to here, so a save refused by this test leaves field and
    // progress as they were.
    if (!isKnown || save.getInt("gridWidth") != grid.width || save.getInt("gridHeight") != grid.height)
        return false;
    const auto readList = [&save](const std::string& key)
    {
        std::vector<std::string> list;
        save.getList(key, listSeparator, list);
        return list;
    };

    // Comes before the tiles, since loadTiles looks up their names and the found elements in this
    // progress.
    if (!progress.load(save, *game))
        return false;
    loadTiles(readList("contents"), readList("flags"));
    tutorial.resetSteps();
    for (const std::string& step : readList("tutorial"))
        tutorial.markCompleted(step);
    return true;
}

void RozevOrez::loadTiles(const std::vector<std::string>& contents, const std::vector<std::string>& flags)
{
    const std::vector<std::string> found = progress.book.foundNames();
    grid.initCells();
    size_t index = 0;
    grid.forEachCell(
        [&](const Cell& cell)
        {
            // Counted before the returns below, or an empty cell would shift all that follow: in
            // "Mud``Fire" Fire is at place 2.
            const size_t place = index++;
            if (place >= contents.size() || contents[place].empty())
                return;
            const RozevOrezElement* element = findElement(contents[place]);
            // A name that the book does not know turns into a random found element. With none
            // found the cell stays empty.
            if (!element && !found.empty())
                element = findElement(pickRandom(found));
            if (!element)
                return;

            auto tile = std::make_unique<RenderedFallingElement>(element);
            tile->setPosition(EltsGrid::cellPosition(cell));
            // A flags list that is too short counts as not replaced. Of the saved bits this one
            // alone is restored.
            if (place < flags.size() && (ofToInt(flags[place]) & RenderedFallingElement::Replaced))
            {
                tile->setAlpha(FallingEffects::replacedAlpha);
                tile->markReplaced();
            }
            grid.put(cell, std::move(tile));
        });
}

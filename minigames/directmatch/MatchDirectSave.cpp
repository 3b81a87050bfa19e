/*
 * Writes the game into the player's data as one string under a single key and reads it back.
 * load() needs the rules' tables and the levels to be built already. When it returns false, it may
 * have changed the opened elements, so the caller has to begin a new game, which resets them.
 */
#include "core/Config.h"
#include "core/KeyValueMap.h"
#include "core/Random.h"
#include "game/state/Game.h"
#include "minigames/directmatch/LayoutMatchDirect.h"

#include <algorithm>

namespace qv_directmatch
{

static constexpr const char* saveKey = "userData";
static constexpr const char* version = "1.0";

void LayoutMatchDirect::save()
{
    if (!game)
        return;
    KeyValueMap values;
    values.setString("version", version);
    values.setInt("score", score);
    values.setInt("level", currentLevel);
    std::vector<std::string> opened = rules.openedElements;
    // Withheld elements are saved with the others, so that hiding them does not lose them.
    opened.insert(opened.end(), withheldElements.begin(), withheldElements.end());
    values.setList("openedElements", opened, ",");
    values.setList("fieldContents", field.getContents(), ",");
    for (const auto& [name, step] : tutorial.steps)
        values.setInt("tutorial_" + name, step.shown);

    game->set(saveKey, values.toString());
    game->save();
}

bool LayoutMatchDirect::load()
{
    withheldElements.clear();
    if (!game->has(saveKey))
        return false;
    const KeyValueMap values(game->get(saveKey));
    // A save of another version counts as none.
    if (values.getString("version") != version)
        return false;

    // Elements that the kids-safe option hides are not forgotten: it may be turned off again.
    std::vector<std::string> opened = rules.openedElements;
    values.getList("openedElements", ",", opened);
    rules.openedElements.clear();
    for (const std::string& name : opened)
        if (rules.elements.contains(name) && isAllowed(rules.elements, name))
            rules.openedElements.push_back(name);
        else if (game->getElement(name))
            withheldElements.push_back(name);
    // Follows the loop because the list has been filled directly, and isOpened() is asked below.
    rules.markOpened();

    std::vector<std::string> contents;
    values.getList("fieldContents", ",", contents);
    // Each cell needs its entry, as the loop below reads one per cell without checking for the
    // end.
    if (contents.size() != MatchField::columns * MatchField::rows || !rules.canPlay())
        return false;

    score = values.getInt("score");
    // With five levels, a saved 7 becomes 4, so the index stays valid.
    currentLevel = std::clamp(values.getInt("level"), 0, static_cast<int>(levels.size()) - 1);
    tutorial.setup();
    for (auto& [name, step] : tutorial.steps)
        step.shown = values.getInt("tutorial_" + name) != 0;

    // What lay in a cell while tiles burst or reacted is not known: any opened element does.
    auto element = contents.begin();
    MatchField::forEachCell(
        [&](const Cell& cell)
        {
            // Relies on forEachCell() visiting the cells in the order in which getContents()
            // listed them.
            const std::string& name = *element++;
            const int any = randomIndex(static_cast<int>(rules.openedElements.size()));
            TilePointer tile = field.makeTile(rules.isOpened(name) ? name : rules.openedElements[any]);
            tile->setPosition(MatchField::cellCentre(cell));
            field.putTile(cell, std::move(tile));
        });
    return true;
}

}

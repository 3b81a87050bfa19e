/*
 * Keeps the player's progress: which elements are found, which of them may still fall, the levels
 * and the points. The found flags live in the book and are mirrored in openedCount, which
 * openElement() and setFoundElements() keep in step. A reaction goes through openResults(), after
 * which isTargetReached() tells whether completeLevel() is due. The state at the start of a level
 * is kept aside for restartLevel(). The book has to be filled before newGame() or load(), since
 * the last level's target is its size.
 */
#include "minigames/falling/FallingProgress.h"

#include "core/KeyValueMap.h"
#include "core/LocalizedText.h"
#include "game/state/Game.h"

#include <algorithm>

void FallingProgress::newGame(const std::vector<std::string>& startElements)
{
    buildLevels();
    setFoundElements(startElements);
    // Withheld names of an earlier game may still be there at this point, so they are not merged
    // in.
    openAtLevelStart = book.foundNames();
    scoreAtLevelStart = score = pendingPoints = 0;
    playedTime = 0;
    withheldElements.clear();
    swapElement.clear();
}

void FallingProgress::setFoundElements(const std::vector<std::string>& names)
{
    openedCount = book.restoreFound(names);
    usefulElements = names;
    // Elements that the book does not know or that react with nothing would be useless as falling
    // tiles.
    std::erase_if(usefulElements,
                  [this](const std::string& name) { return !book.findElement(name) || book.hasNoPartners(name); });
}

// Levels

void FallingProgress::buildLevels()
{
    levels = {{"1", 10, 0.3f, ""},
              {"2", 40, 1, localizedText("MT_LVL_02_INFO")},
              {"3", static_cast<int>(book.elements.size()), 1, localizedText("MT_LVL_03_INFO")}};
}

const RozevOrezLevel* FallingProgress::currentLevel() const
{
    if (levels.empty())
        return nullptr;
    // The first level not completed. The pointer leads into the vector and is no longer valid
    // after buildLevels().
    const auto level = std::ranges::find(levels, false, &RozevOrezLevel::completed);
    return level == levels.end() ? &levels.back() : &*level;
}

bool FallingProgress::allLevelsCompleted() const
{
    return std::ranges::all_of(levels, &RozevOrezLevel::completed);
}

bool FallingProgress::isTargetReached() const
{
    const RozevOrezLevel* level = currentLevel();
    // When all levels are done, currentLevel() still returns the last one; the check for completed
    // keeps its target from being reached again and again.
    return level && !level->completed && openedCount >= level->target;
}

void FallingProgress::completeLevel()
{
    // Several levels can be finished at once: 45 found elements complete both the target of 10 and
    // that of 40.
    for (RozevOrezLevel& level : levels)
        level.completed |= openedCount >= level.target;
    playedTime = 0;
    openAtLevelStart = foundAndWithheldNames();
    scoreAtLevelStart = score;
}

void FallingProgress::restartLevel()
{
    // Also brings back the list of useful elements, from which exhausted ones may have been erased
    // during the level.
    setFoundElements(openAtLevelStart);
    score = scoreAtLevelStart;
    pendingPoints = 0;
    playedTime = 0;
}

int FallingProgress::countFoundAtLevelStart() const
{
    // The list may contain withheld names, which the book does not hold and which are not counted.
    return std::ranges::count_if(openAtLevelStart,
                                 [this](const std::string& name) { return book.elements.contains(name); });
}

// Finds

std::vector<const RozevOrezElement*> FallingProgress::openResults(const RozevOrezReaction& reaction)
{
    constexpr int foundBeforeVoid = 100;
    std::vector<const RozevOrezElement*> finds;
    for (const std::string* result : reaction.getResults())
    {
        if (result->empty())
            continue;
        if (openElement(*result))
        {
            finds.push_back(book.findElement(*result));
            // Checked after the result has been opened, as that may have been the source's last
            // unfound partner.
            for (const std::string& source : {reaction.source1, reaction.source2})
                if (!book.hasUnfoundPartner(source))
                    std::erase(usefulElements, source);    // nothing new comes of it
        }
        // Also reached for results that were known before, so the count guards against a second
        // entry.
        if (!book.hasNoPartners(*result) && std::ranges::count(usefulElements, *result) == 0)
            usefulElements.push_back(*result);
    }

    const RozevOrezElement* last = book.findElement("Void");
    // Void comes from the number of finds, not from the reaction's results. If a reaction raises
    // the count from 99 to 100, Void is opened with it and the count becomes 101. openElement()
    // stands last because it changes the state.
    if (last && !last->found && openedCount >= foundBeforeVoid && openElement("Void"))
    {
        finds.push_back(last);
        usefulElements.push_back("Void");
    }
    return finds;
}

bool FallingProgress::openElement(const std::string& name)
{
    RozevOrezElement* element = book.findElement(name);
    if (!element)
        return false;
    element->justFound = !element->found;
    element->found = true;
    // Adds 1 for a new element and 0 for a known one, so repeated reactions do not inflate the
    // count.
    openedCount += element->justFound;
    return element->justFound;
}

void FallingProgress::addPoints(int points)
{
    score += points;
    pendingPoints += points;
}

// The save

static const std::string nameSeparator = "`";

std::vector<std::string> FallingProgress::foundAndWithheldNames() const
{
    std::vector<std::string> names = book.foundNames();
    names.insert(names.end(), withheldElements.begin(), withheldElements.end());
    std::ranges::sort(names);
    return names;
}

void FallingProgress::save(KeyValueMap& save) const
{
    // Withheld names are saved with the others, so they are not lost while the book lacks them.
    save.setList("foundElts", foundAndWithheldNames(), nameSeparator);
    save.setList("openAtLevelStart", openAtLevelStart, nameSeparator);
    save.setString("level", currentLevel() ? currentLevel()->name : "");
    // Needed beside the level's name, which is that of the last level both while it is being
    // played and after it is completed.
    save.setString("survivalMode", allLevelsCompleted() ? "1" : "0");
    save.setInt("scoresAtLevelStart", scoreAtLevelStart);
    save.setInt("score", score);
    save.setFloat("playedTime", playedTime);
    save.setString("swapElement", swapElement);
}

bool FallingProgress::load(const KeyValueMap& save, const Game& game)
{
    std::vector<std::string> found;
    save.getList("foundElts", nameSeparator, found);
    setFoundElements(found);
    // None of the saved names is in the book. The found elements have been replaced by now, but
    // levels and score have not been touched.
    if (openedCount == 0)
        return false;
    withheldElements = found;
    // Keeps the names that the game knows and the book does not; names unknown to both are
    // dropped.
    std::erase_if(withheldElements,
                  [&](const std::string& name) { return book.findElement(name) || !game.getElement(name); });
    openAtLevelStart = foundAndWithheldNames();
    save.getList("openAtLevelStart", nameSeparator, openAtLevelStart);

    buildLevels();
    const bool survives = save.getString("survivalMode") == "1";
    const auto level = std::ranges::find(levels, save.getString("level"), &RozevOrezLevel::name);
    // Completes the levels before the saved one: with "2" just the first is marked, and
    // currentLevel() returns the second. In survival mode the loop runs to the end.
    for (auto done = levels.begin(); done != (survives ? levels.end() : level); ++done)
        done->completed = true;

    scoreAtLevelStart = save.getInt("scoresAtLevelStart");
    score = save.getInt("score");
    pendingPoints = 0;
    playedTime = save.getFloat("playedTime");
    swapElement = save.getString("swapElement");
    return true;
}

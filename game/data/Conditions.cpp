/*
 * Conditions that data files set on the elements of a game. load() reads the attributes, check()
 * tells whether the condition is met, and getProgressText() gives the count to show. Most of them
 * ask the current game on every call and keep no count, so without such a game they are not met
 * and their text is empty. ProgressPercents looks at a named game or at all of them instead. The
 * names at the end are those the data files use as class.
 */
#include "game/data/Conditions.h"

#include "core/CSVParser.h"
#include "core/Strings.h"
#include "core/Xml.h"
#include "game/state/GameFlow.h"

#include <algorithm>

namespace
{
Game* currentGame()
{
    return gameFlow() ? gameFlow()->getCurrentGame() : nullptr;
}

// How many of the elements are ready, and how many there are.
struct Tally
{
    int ready = 0;
    int all = 0;

    void add(const Game& game, const std::string& element)
    {
        // A ready element adds 1 and another 0, so three ready ones of five give "3/5".
        ready += game.isElementReady(element);
        ++all;
    }
    std::string toString() const { return formatString("%d/%d", ready, all); }
};

// The kids-safe option takes elements out of the count.
Tally countReady(const Game& game, const std::vector<std::string>& elements)
{
    Tally tally;
    for (const std::string& element : elements)
    {
        // An element that is not available is missing from both numbers: of three listed with one
        // taken out, "2/2" is reached and the condition can still be met.
        if (game.getAvailableElements().contains(element))
            tally.add(game, element);
    }
    return tally;
}

Tally countQuestElements(const Game& game)
{
    Tally tally;
    for (const auto& [name, element] : game.getAvailableElements())
    {
        if (element->quest)
            tally.add(game, name);
    }
    return tally;
}
}

namespace Conditions
{
// The names are the fields of the first row; further rows are not read.
void ElementsCondition::load(const TiXmlElement* element)
{
    CSVParser list;
    list.parse(getXmlAttribute(element, "elements"));
    for (int column = 0; column < list.getColumnCount(0); ++column)
        elements.push_back(list.getField(column, 0));
    LogicCondition::load(element);
}

bool CheckElements::check()
{
    const Game* game = currentGame();
    if (!game)
        return false;
    const Tally tally = countReady(*game, elements);
    // Also true for 0 of 0, that is for an empty list or one whose elements are all taken out.
    return tally.ready == tally.all;
}

std::string CheckElements::getProgressText() const
{
    const Game* game = currentGame();
    return game ? countReady(*game, elements).toString() : "";
}

// Unlike CheckElements, an empty list is never met.
bool AnyElement::check()
{
    const Game* game = currentGame();
    return game && std::ranges::any_of(elements, [&](const std::string& name) { return game->isElementReady(name); });
}

bool AnyElementReaction::check()
{
    const Game* game = currentGame();
    // Uses game without a check, which holds because the return below calls it only when there is
    // a game. A name the game does not know counts as not made.
    const auto wasMadeAgain = [&](const std::string& name)
    {
        const Game::ElementInfo* element = game->getElement(name);
        return element && element->count > 1;
    };
    return game && std::ranges::any_of(elements, wasMadeAgain);
}

void CountElements::load(const TiXmlElement* element)
{
    count = getXmlAttributeInt(element, "count");
    LogicCondition::load(element);
}

bool CountElements::check()
{
    const Game* game = currentGame();
    // A count of 0 would be met by any game from the start, so it is never met instead. std::ssize
    // gives a signed size to compare with the signed count.
    return game && count > 0 && std::ssize(game->getOpenedElements()) >= count;
}

// Just the number opened, without the goal.
std::string CountElements::getProgressText() const
{
    const Game* game = currentGame();
    return game ? std::to_string(game->getOpenedElements().size()) : "";
}

bool AllElements::check()
{
    const Game* game = currentGame();
    // Compares the sizes only, not the names.
    return game && game->getOpenedElements().size() == game->getAvailableElements().size();
}

bool QuestElements::check()
{
    const Game* game = currentGame();
    if (!game)
        return false;
    const Tally tally = countQuestElements(*game);
    // A game without quest elements has 0 of 0 and meets this at once.
    return tally.ready == tally.all;
}

std::string QuestElements::getProgressText() const
{
    const Game* game = currentGame();
    return game ? countQuestElements(*game).toString() : "";
}

// Exactly one element has to be missing in both counts. With 4 of 5 quest elements and 0 of 1
// listed it is met; with 3 of 5, or once all 5 are ready, it is not.
bool LastElement::check()
{
    const Game* game = currentGame();
    if (!game)
        return false;
    const Tally quest = countQuestElements(*game), listed = countReady(*game, elements);
    return quest.all - quest.ready == 1 && listed.all - listed.ready == 1;
}

void ProgressPercents::load(const TiXmlElement* element)
{
    percents = getXmlAttributeInt(element, "percents");
    game = getXmlAttribute(element, "game");
    LogicCondition::load(element);
}

// An empty name stands for the elements of all games together. With an unknown name, or before
// there is a flow, the progress keeps its initial values.
int ProgressPercents::getPercents() const
{
    Game::Progress progress;
    if (game.empty() && gameFlow())
    {
        const GameFlow::ElementCounts counts = gameFlow()->countOpenedElements();
        progress = {counts.opened, counts.available};
    }
    else if (Game* named = gameFlow() ? gameFlow()->getGame(game) : nullptr)
        progress = named->getProgressCounts();
    return progress.getPercent();
}

bool ProgressPercents::check()
{
    // Without the first test, a condition with percents at 0 would be met from the start.
    return percents > 0 && getPercents() >= percents;
}

std::string ProgressPercents::getProgressText() const
{
    // At least two digits and no percent sign: 7 gives "07", 100 gives "100".
    return formatString("%02d", getPercents());
}
}

// Has to run before data files with these conditions are loaded. Changing a name here means
// changing it in every file that uses it.
void registerAchievementConditions()
{
    registerFactory<Conditions::Initial>("initial");
    registerFactory<Conditions::CheckElements>("check_elements");
    registerFactory<Conditions::AnyElement>("any_element");
    registerFactory<Conditions::AnyElementReaction>("any_element_reaction");
    registerFactory<Conditions::CountElements>("count_elements");
    registerFactory<Conditions::AllElements>("all_elements");
    registerFactory<Conditions::QuestElements>("quest_elements");
    registerFactory<Conditions::LastElement>("last_element");
    registerFactory<Conditions::ProgressPercents>("progress_percents");
}

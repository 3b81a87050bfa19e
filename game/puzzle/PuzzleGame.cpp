#include "game/puzzle/PuzzleGame.h"

#include "core/DataPath.h"
#include "core/Strings.h"
#include "game/ReactionMessage.h"
#include "game/state/GameFlow.h"
#include "ui/text/SimpleMessageQueue.h"

#include <algorithm>

// The progress at which the solver last found no way on. It stands until the player takes a reaction back.
static const char* const deadEndKey = "deadEndProgress";

void PuzzleGame::reset(ResetType type)
{
    Game::reset(type);
    set("showStatusBar", "1");
    readTask();
    lookAhead();
}

void PuzzleGame::readTask()
{
    const std::string list = getPropertyOr(episode, "filteredReactions", "");
    const std::string path = list.empty() ? "" : resolveDataPath(episode->path, list);
    solver = PuzzleSolver(path.empty() ? ReactionTable() : readReactionListCsv(path), getTargetElement());
    scale = remaining = ofToInt(getPropertyOr(episode, "minimumReactions", "15"));
    hint = {};
}

std::string PuzzleGame::getTargetElement() const
{
    return getPropertyOr(episode, "targetElement", "");
}

// What there is and what there is room for

std::vector<Game::ElementInfo*> PuzzleGame::getGroupElements(const std::string& group, bool)
{
    std::vector<ElementInfo*> units;
    if (const auto elements = getOpenedElementsByGroup().find(group); elements != getOpenedElementsByGroup().end())
    {
        for (const auto& [name, element] : elements->second)
            units.insert(units.end(), std::max(element->count, 0), element);
    }
    return units;
}

int PuzzleGame::countUnits(const std::string& group) const
{
    int units = 0;
    if (const auto elements = getOpenedElementsByGroup().find(group); elements != getOpenedElementsByGroup().end())
    {
        for (const auto& [name, element] : elements->second)
            units += element->count;
    }
    return units;
}

bool PuzzleGame::hasSourceElements(const ReactionSource& source)
{
    const auto isThere = [&](const std::string& name)
    {
        const ElementInfo* element = getElement(name);
        return element && element->count >= static_cast<int>(source.names.count(name));
    };
    return std::ranges::all_of(source.names, isThere);
}

bool PuzzleGame::hasFreeSlots(const ReactionSource& source, const ReactionResult& result, int limit)
{
    std::map<std::string, int> changes;    // of the groups that get something
    for (const std::string& name : result.names)
    {
        if (const ElementInfo* element = getElement(name))
            ++changes[element->group];
    }
    for (const std::string& name : source.names)
    {
        const ElementInfo* element = getElement(name);
        if (element && changes.contains(element->group))
            --changes[element->group];
    }
    return std::ranges::all_of(changes,
                               [&](const auto& change) { return countUnits(change.first) + change.second <= limit; });
}

// Reactions

void PuzzleGame::makeReaction(const ReactionSource& source)
{
    const LogicReactionInfo* found = getReactionTable().find(source);
    if (!found || found->result.names.empty())
        return;

    const LogicReactionInfo reaction(*found);    // a copy: whoever hears of it may change the table
    if (!completed && reaction.result.names.contains(getTargetElement()))
    {
        set("gameWin", "1");
        setCompleted(true);
    }

    logReaction(reaction);
    setMadeCount(source, getMadeCount(source) + 1);

    lastOpened.clear();
    for (const std::string& name : reaction.result.names)
        openElement(name, 0, true);
    for (const std::string& name : reaction.source.names)    // afterwards, so that what comes back never closes
        consumeElement(name);

    lookAhead();
    updateFinalFlags();
    save();
}

void PuzzleGame::logReaction(const LogicReactionInfo& reaction)
{
    appendToLog(reaction);    // repeated ones too: each can be taken back
}

void PuzzleGame::consumeElement(const std::string& name)
{
    ElementInfo* element = getElement(name);
    if (!element)
        return;

    element->count = std::max(element->count - 1, 0);
    if (element->count == 0)
        closeElement(name);
}

// The reaction screen plays it backwards.
static ReactionMessage describeUndo(const LogicReactionInfo& reaction)
{
    ReactionMessage message;
    message.game = gameFlow()->getCurrentGameName();
    message.sources.assign(reaction.result.names.begin(), reaction.result.names.end());
    for (const std::string& name : reaction.source.names)
        message.results.push_back({name, false});
    message.isUndo = true;
    return message;
}

void PuzzleGame::undoLastReaction()
{
    if (reactionLog.empty())
        return;

    const ReactionInfo reaction = reactionLog.back();
    reactionLog.pop_back();
    getMessageQueue()->addMessage("REACTION_ELEMENTS", describeUndo(reaction).toText());

    for (const std::string& name : reaction.source.names)
        openElement(name, 0, true);
    for (const std::string& name : reaction.result.names)
    {
        consumeElement(name);
        if (const ElementInfo* element = getElement(name))
            newElements.remove(element->group);
    }
    setMadeCount(reaction.source, std::max(getMadeCount(reaction.source) - 1, 0));
    updateFinalFlags();

    set(deadEndKey, "-1");
    lookAhead();
    const Progress progress = getProgressCounts();
    if (completed && progress.done != progress.total)
    {
        completed = false;
        set("showWinDlg", "0");
    }
    save();
}

// The way to the goal

int PuzzleGame::getDeadEnd() const
{
    return ofToInt(getPropertyOr(this, deadEndKey, ""));
}

void PuzzleGame::lookAhead()
{
    PuzzleSolver::Stock stock;
    for (const auto& [name, element] : getOpenedElements())
        stock[name] = element->count;
    if (stock.empty())
        return;

    std::vector<ReactionSource> made;
    for (const ReactionInfo& reaction : reactionLog)
        made.push_back(reaction.source);
    const std::optional<PuzzleSolver::Solution> solution = solver.solve(stock, made);
    hint = solution ? solution->firstReaction : LogicReactionInfo();
    if (solution)
        remaining = solution->steps;
    else if (getDeadEnd() > 0)
        remaining = getDeadEnd();
    else
        set(deadEndKey, std::to_string(remaining));
}

Game::Progress PuzzleGame::getProgressCounts(bool)
{
    const int left = remaining > 0 && getDeadEnd() > 0 ? getDeadEnd() : remaining;
    return {scale - std::min(left, scale), scale};
}

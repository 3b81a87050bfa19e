/*
 * Keeps the player's state in one episode and turns it into a save and back. init() builds the
 * element objects that the maps by name point to and has to come before reset(), which loads a
 * save, goes on with it or starts over. openedElements holds what the player owns, `available` the
 * part of it that the kids-safe option leaves; openElement() keeps the two in step and tells
 * listeners. Reactions open their results through it, then refresh the flags and save. Elements,
 * reactions and conditions that a save names but the episode doesn't know are carried along and
 * written back.
 */
#include "game/state/Game.h"

#include "core/Application.h"
#include "core/Clock.h"
#include "core/Config.h"
#include "core/Device.h"
#include "core/EventDispatcher.h"
#include "core/KeyValueMap.h"
#include "core/Log.h"
#include "core/Random.h"
#include "core/SaveQueue.h"
#include "core/Strings.h"
#include "core/Xml.h"
#include "game/state/EpisodeConverter.h"
#include "game/state/GameFlow.h"
#include "game/state/GameSave.h"
#include "game/state/Light.h"
#include "ui/text/AlphabetSortOrder.h"

#include <algorithm>
#include <utility>

namespace
{
const char* const newCountsKey = "new_elements";    // a note in the save

void writeNewCounts(const NewElementMng& newElements, PropertyContainer& notes)
{
    KeyValueMap counts;
    for (const auto& [group, count] : newElements.getAll())
        counts.setInt(group, count);
    // load() leaves the note of the last save among the properties, so it has to go even when
    // there is nothing to write.
    notes.remove(newCountsKey);
    if (!newElements.getAll().empty())
        notes.add(newCountsKey, counts.toString());
}

void readNewCounts(const PropertyContainer& notes, const Game::GroupMap& groups, NewElementMng& newElements)
{
    const KeyValueMap counts(getPropertyOr(&notes, newCountsKey, ""));
    newElements.clear();
    // Goes through the episode's groups and not the note, so counts of groups it no longer has are
    // dropped.
    for (const auto& [group, info] : groups)
        if (const int count = counts.getInt(group); count > 0)
            newElements.set(group, count);
}

void forgetLock(std::multimap<int64_t, std::string>& locks, const std::string& name)
{
    std::erase_if(locks, [&](const auto& lock) { return lock.second == name; });
}
}

Game::Game() = default;
Game::~Game() = default;

void Game::init(LogicEpisode* newEpisode)
{
    episode = newEpisode;
    elements.clear();
    for (const auto& [name, definition] : episode->elementTable.elements)
        elements.emplace_back(definition);

    // Addresses are taken once the vector has its full size, because growing it would move the
    // elements.
    elementsByName.clear();
    for (ElementInfo& element : elements)
        elementsByName[element.name] = &element;
    // Before updateAvailable(), which walks openedElements: in a second init() those pointers
    // would lead to destroyed elements.
    forgetAll();
    updateAvailable();
}

const std::string& Game::getPackageName() const
{
    static const std::string none;
    return episode ? episode->name : none;
}

std::string Game::getEpisodeType() const
{
    return episode ? episode->gameType : "";
}

// What the kids-safe option leaves

void Game::setAdultFilter(bool on)
{
    if (adultFilter == on)
        return;
    adultFilter = on;
    updateAvailable();
}

void Game::updateAvailable()
{
    available.choose(*episode, elements, adultFilter);
    // The marks go by the number in the available table, so old ones would mean other reactions in
    // the new table.
    hintedReactions.assign(available.reactions->size(), false);
    // choose() left nothing open, so what the player owns is opened again, without the events of
    // openElement().
    for (const auto& [name, element] : openedElements)
        available.open(*element);
}

// Elements

Game::ElementInfo* Game::getElement(const std::string& name) const
{
    const auto element = elementsByName.find(name);
    return element == elementsByName.end() ? nullptr : element->second;
}

bool Game::isElementReady(const std::string& name) const
{
    // An element that the option hides isn't ready though owned, nor is one whose unlock time has
    // passed but wasn't set to 0.
    const auto element = available.opened.find(name);
    return element != available.opened.end() && element->second->unlockTime == 0;
}

void Game::openElement(const std::string& name, int64_t unlockTime, bool countRepeats)
{
    ElementInfo* element = getElement(name);
    if (!element)
        return;

    if (element->asLast)
        rememberedElement = name;
    if (!openedElements.try_emplace(name, element).second)
    {
        element->count += countRepeats;
        return;
    }

    // Keeps a count given by the episode: 5 stays 5, but 0 becomes 1, as an owned element counts
    // once at least.
    element->count = std::max(element->count, 1);
    element->unlockTime = unlockTime;
    if (unlockTime != 0)
        lockedElements.emplace(unlockTime, name);

    const bool isFirstOfGroup = available.open(*element);
    // An element that the option hides is owned and saved, but not announced.
    if (available.opened.contains(name))
    {
        lastOpened.insert(name);
        sendEvent("event_element_opened", this, element);
    }
    if (isFirstOfGroup)
        sendEvent("e_group_opened", this, &episode->elementTable.groups.find(element->group)->second);
}

void Game::closeElement(const std::string& name)
{
    if (openedElements.erase(name))
        available.close(*getElement(name));
}

void Game::unlockElementNow(const std::string& name)
{
    const auto element = openedElements.find(name);
    if (element == openedElements.end())
        return;
    // Both must go: a lock left in the list would make update() announce the element once more.
    forgetLock(lockedElements, name);
    element->second->unlockTime = 0;
    save();
}

// The list is emptied before the events go out, so a listener that locks an element adds to a new
// list and not to the one being walked.
void Game::update(double)
{
    if (lockedElements.empty() || Device::instance()->getGameType() != PaidGame)
        return;

    // Light is no matter in this kind of the game, so nothing has to wait for it.
    for (const auto& [time, name] : std::exchange(lockedElements, {}))
    {
        ElementInfo* element = getElement(name);
        element->unlockTime = 0;
        sendEvent("event_element_opened", this, element);
    }
    save();
}

// openElement() doesn't refresh these flags; makeReaction() and reset() do it once after opening.
// An element without reactions has the number after the last, so both lists need an entry for it.
void Game::updateFinalFlags()
{
    const ElementUses uses = findElementUses(getReactionTable().getNumbered(), available.mark(getOpenedElements()));
    for (const auto& [name, element] : openedElements)
    {
        element->isFinal = !uses.isUsed[element->tableNumber];
        element->hasPair = uses.hasPair[element->tableNumber];
    }
}

std::vector<Game::ElementInfo*> Game::getGroupElements(const std::string& group, bool onlyObtained)
{
    std::vector<ElementInfo*> found;
    if (!available.openedByGroup.contains(group))
        return found;

    for (const auto& [name, element] : getAvailableElements())
    {
        if (element->group == group && (!onlyObtained || element->count != 0))
            found.push_back(element);
    }
    std::ranges::sort(found, lessByLocalizedName, &ElementInfo::name);
    return found;
}

// Reactions

const ReactionResult& Game::findReactionResult(const ReactionSource& source) const
{
    static const ReactionResult nothing;
    const LogicReactionInfo* reaction = getReactionTable().find(source);
    return reaction ? reaction->result : nothing;
}

void Game::makeReaction(const ReactionSource& source)
{
    const LogicReactionInfo* found = getReactionTable().find(source);
    if (!found || found->result.names.empty())
        return;

    ReactionInfo reaction(*found);    // a copy: whoever hears of it may change the table
    reaction.setTime(currentTime());
    reaction.count = getMadeCount(source) + 1;
    setMadeCount(source, reaction.count);
    logReaction(reaction);

    lastOpened.clear();
    // Short of light, the results get an unlock time one delay from now; 0 makes them ready at
    // once.
    const int64_t unlockTime = lightShortage ? currentTime() + getGhostDelay() : 0;
    for (const std::string& name : reaction.result.names)
        openElement(name, unlockTime, true);
    sendEvent("event_element_reaction", this, &reaction);

    // After the event, so that elements which listeners open or close are covered by the flags and
    // the save.
    updateFinalFlags();
    save();
}

void Game::logReaction(const LogicReactionInfo& reaction)
{
    // Just the last entry is compared: A, A, A leaves one entry, A, B, A leaves three.
    if (reactionLog.empty() || reactionLog.back().source.names != reaction.source.names)
        appendToLog(reaction);
}

void Game::appendToLog(const LogicReactionInfo& reaction)
{
    reactionLog.emplace_back(reaction).setTime(currentTime());
    while (reactionLog.size() > logLength)
        reactionLog.pop_front();
}

int Game::getMadeCount(const ReactionSource& source) const
{
    // Counts go by the number in the episode's full table, so switching the kids-safe option
    // doesn't shift them.
    const LogicReactionInfo* reaction = episode->reactions->find(source);
    return reaction ? madeCounts[episode->reactions->indexOf(*reaction)] : 0;
}

void Game::setMadeCount(const ReactionSource& source, int count)
{
    if (const LogicReactionInfo* reaction = episode->reactions->find(source))
        madeCounts[episode->reactions->indexOf(*reaction)] = count;
}

bool Game::canMakeReaction()
{
    const Game* current = gameFlow() ? gameFlow()->getCurrentGame() : nullptr;
    if (!isLightGame() || getLightType() == 3 || !current || !current->isMainEpisode())
        return true;
    // A cost of 0 still takes a power of 1; a cost of 5 takes 5.
    return getLightPower() >= std::max(getLightCost(), 1u);
}

void Game::setLightShortage(bool on)
{
    lightShortage = on && isLightGame();
}

// Hints

LogicReactionInfo Game::findHintReaction()
{
    ElementMap ready = getOpenedElements();
    std::erase_if(ready, [](const auto& entry) { return entry.second->unlockTime != 0; });
    const Marks marks = available.mark(ready);
    return pickNewReaction(&marks);
}

LogicReactionInfo Game::findRandomReaction()
{
    return pickNewReaction(nullptr);
}

// Every reaction is told once before any is repeated.
LogicReactionInfo Game::pickNewReaction(const Marks* ready)
{
    const std::vector<std::uint32_t> found =
        findNewReactions(getReactionTable().getNumbered(), available.mark(getOpenedElements()), hintedReactions, ready);
    if (!found.empty())
    {
        const std::uint32_t chosen = pickRandom(found);
        hintedReactions[chosen] = true;
        return getReactionTable()[chosen];
    }

    // Nothing is left to tell. Without a mark there is no reaction that fits, and the empty result
    // ends the search; otherwise the marks are cleared for one more pass, which finds a reaction
    // or stops here.
    if (std::ranges::count(hintedReactions, true) == 0)
        return {};
    std::ranges::fill(hintedReactions, false);
    return findHintReaction();
}

// Start, progress and end

void Game::forgetAll()
{
    for (ElementInfo& element : elements)
    {
        // Back to the episode's count, not to 0, as openElement() keeps it. Properties and counts
        // of new elements aren't touched: startOver() clears them, load() replaces them.
        element.count = episode->elementTable.elements.at(element.name).count;
        element.unlockTime = 0;
        element.isFinal = element.hasPair = element.initial = false;
    }
    openedElements.clear();
    unknownElements.clear();
    available.closeAll();
    lockedElements.clear();
    lastOpened.clear();
    madeCounts.assign(episode->reactions->size(), 0);
    unknownReactions.clear();
    unknownConditions.clear();
    reactionLog.clear();
    completed = false;
    rememberedElement.clear();
}

void Game::reset(ResetType type)
{
    if (type == StartOver)
        startOver();
    else if (type == LoadSave)
        continueGame();
    else
    {
        // Unlike LoadSave, this neither converts the episode nor saves, and without a save it
        // gives the start elements just to a playable game.
        if (!readSave())
            openStartElements(false);
        resetConditionActions(episode->conditions, true);
    }
    updateFinalFlags();
}

void Game::continueGame()
{
    const bool hasSave = readSave();
    if (!hasSave && saveVersion < 0)
        saveVersion = currentSaveVersion;
    // Before the checks below, since a converter can give start elements that would otherwise seem
    // to be missing.
    convertEpisode();

    if (usesUpElements() && !completed && !hasReacted() && !hasStartElements())
    {
        forgetAll();    // there is nothing to lose, and it begins in another way by now
        resetConditionActions(episode->conditions, false);
    }
    const auto isMissing = [this](const std::string& name) { return !openedElements.contains(name); };
    // Where elements are used up, a missing start element is normal, and just an empty game gets
    // them; elsewhere one missing is enough.
    if (usesUpElements() ? openedElements.empty() : std::ranges::any_of(episode->startElements, isMissing))
    {
        openStartElements(true);
        if (hasSave && !usesUpElements())
            openResetElements();
    }
    save();
}

// As many of each as the episode gives now.
bool Game::hasStartElements() const
{
    const auto isAsGiven = [this](const std::string& name)
    {
        const auto held = openedElements.find(name);
        return held != openedElements.end() &&
               held->second->count == std::max(episode->elementTable.elements.at(name).count, 1);
    };
    return std::ranges::all_of(episode->startElements, isAsGiven);
}

void Game::startOver()
{
    forgetAll();
    newElements.clear();
    clear();
    set("HINT_USED", "0");
    openStartElements(true);
    openResetElements();

    // What the player opened in the episode named there counts as given here, so progress can
    // leave it out.
    const Game* heritage = gameFlow() ? gameFlow()->getGame(episode->inheritProgress) : nullptr;
    if (heritage)
    {
        for (const auto& [name, element] : heritage->getOpenedElements())
            give(name);
    }

    resetConditionActions(episode->conditions, false);
    std::ranges::fill(hintedReactions, false);
    save();
    sendEvent("event_game_reset", this, this);

    Config* config = Application::instance()->getConfig();
    // In the config, since the game's own properties are cleared at each new start.
    const std::string counter = episode->name + "_reset_count";
    config->setInt(counter, config->getInt(counter) + 1);
}

void Game::convertEpisode()
{
    // A converter may go one step, such as 1 to 2 and then 2 to 3, while the plain one goes
    // straight to the current version. If the version doesn't change, this gives up, as the loop
    // would have no end.
    while (episodeVersion != episode->version)
    {
        const int version = episodeVersion;
        findEpisodeConverter(version, episode->name)->convert(*this);
        if (episodeVersion == version)
        {
            ofLog(OF_ERROR, "%s: a game of version %d can't be brought to version %d", episode->path, version,
                  episode->version);
            return;
        }
    }
}

void Game::give(const std::string& name)
{
    if (ElementInfo* element = getElement(name))
        element->initial = true;    // before anybody hears of it
    openElement(name);
}

void Game::openStartElements(bool force)
{
    if (!force && !isPlayable())
        return;
    for (const std::string& name : episode->startElements)
        give(name);
}

void Game::openResetElements()
{
    for (const std::string& name : episode->resetElements)
        give(name);
}

void copyOpenedElements(Game& from, Game& to)
{
    for (const auto& [name, element] : from.getOpenedElements())
    {
        // Given, not made here. The unlock time goes along, but the count stays the target's own.
        if (Game::ElementInfo* copy = to.getElement(name))
            copy->initial = true;
        to.openElement(name, element->unlockTime);
    }
    to.save();
}

void Game::unlock()
{
    if (unlocked)
        return;
    unlocked = true;
    // A copy is walked, as listeners may open elements and so change the map.
    for (const auto& [name, element] : ElementMap(getOpenedElements()))
        sendEvent("event_element_opened", this, element);
    add("new", "1");
    sendEvent("e_game_unlocked", this);
    save();
}

void Game::setCompleted(bool on)
{
    // Before the flag is set, so getProgressCounts() can still give listeners the real counts and
    // not 1 of 1. The check for achievements then finds the game completed.
    if (on)
        sendEvent("event_game_complete", this, this);
    completed = on;
    if (on)
        sendEvent("event_check_achievement", this);
    save();
}

bool Game::isOver() const
{
    const auto isStillToBeShown = [](const Command& action) { return action.name == "show_layout" && !action.done; };
    return completed &&
           std::ranges::none_of(episode->conditions, [&](const auto& condition)
                                { return std::ranges::any_of(condition.second->actions, isStillToBeShown); });
}

Game::Progress Game::getProgressCounts(bool withGiven)
{
    if (completed)
        return {1, 1};
    if (getSaveVersion() != currentSaveVersion)
        return {0, 1};

    // With 10 available elements, 2 of them given and 5 others ready, this gives 5 of 8, or 5 of
    // 20 if specTotal is 20. Locked ones count in the total alone. Once the quest elements are all
    // ready, it is 1 of 1.
    Progress all, quest;
    for (const auto& [name, element] : getAvailableElements())
    {
        if (element->initial && !withGiven)
            continue;
        const bool isReady = isElementReady(name);
        all.total += 1;
        all.done += isReady;
        quest.total += element->quest;
        quest.done += element->quest && isReady;
    }

    if (quest.total > 0 && quest.done == quest.total)
        return {1, 1};
    return {all.done, episode->specTotal > 0 ? episode->specTotal : all.total};
}

bool Game::hasReacted() const
{
    // Reactions the episode no longer has count, too, or a game played before would pass for
    // untouched.
    return !unknownReactions.empty() || std::ranges::any_of(madeCounts, [](int count) { return count > 0; });
}

bool Game::isStarted()
{
    return getProgressCounts().done > 0;
}

int Game::getUserDataScore() const
{
    return KeyValueMap(getPropertyOr(this, "userData", "")).getInt("score");
}

// The save

GameSave Game::makeSave() const
{
    GameSave save;
    save.gameVersion = Device::instance()->getVersion();
    save.completed = completed;
    save.saveVersion = saveVersion;
    save.episodeVersion = episodeVersion;
    save.unlocked = unlocked;
    save.canOpen = canOpen;
    save.rememberedElement = rememberedElement;
    save.elements = unknownElements;
    for (const auto& [name, element] : openedElements)
        save.elements.push_back(*element);
    save.reactionLog = reactionLog;
    save.reactions = episode->reactions;
    save.madeCounts = madeCounts;
    save.unknownReactions = unknownReactions;
    save.properties = *this;
    writeNewCounts(newElements, save.properties);
    writeConditionState(episode->conditions, &save.actions);
    for (const TiXmlElement& condition : unknownConditions)
        save.actions.InsertEndChild(condition);
    return save;
}

void Game::markNew(const std::string& name)
{
    const ElementInfo* element = getElement(name);
    if (element && !getOpenedElements().contains(name))
        newElements.increment(element->group);
}

void Game::lookAtGroup(const std::string& group)
{
    if (newElements.get(group) == 0)
        return;
    newElements.remove(group);
    save();
}

void Game::save()
{
    if (savePath.empty())
        return;
    // The state is copied now, so changes made before the queue asks for the text don't get into
    // it.
    const auto save = std::make_shared<const GameSave>(makeSave());
    SaveQueue::instance().write(savePath, [save] { return gameSaveToText(*save); });
}

bool Game::readSave()
{
    return !savePath.empty() &&
           SaveQueue::instance().read(savePath, [this](const std::string& text) { return load(text); });
}

// What follows a scene in the script is done as soon as it is over. One that the end of the game cut short begins anew.
static void reopenUnfinishedScenes(const ConditionSet& conditions)
{
    // The last action has nothing after it and is left out; comparing i + 1 also keeps the size of
    // an empty list from wrapping below 0.
    for (const auto& [id, condition] : conditions)
        for (std::size_t i = 0; i + 1 < condition->actions.size(); ++i)
            if (Command& action = condition->actions[i];
                action.name == "show_teaser" && !condition->actions[i + 1].done)
                action.done = false;
}

bool Game::load(const std::string& saveText)
{
    // Read in full before anything is forgotten, so a save that can't be read leaves the game as
    // it was.
    const std::optional<GameSave> save = readGameSave(saveText, episode->reactions);
    if (!save)
        return false;

    forgetAll();
    completed = save->completed;
    episodeVersion = save->episodeVersion.value_or(episodeVersion);
    unlocked = save->unlocked.value_or(unlocked);
    canOpen = save->canOpen.value_or(canOpen);
    if (saveVersion < 0)
        saveVersion = save->saveVersion;
    StringStringProperty::operator=(save->properties);
    // Reads the note from the properties just taken over, so it comes after them.
    readNewCounts(*this, episode->elementTable.groups, newElements);
    unknownConditions = readConditionState(&save->actions, episode->conditions);
    madeCounts = save->madeCounts;
    unknownReactions = save->unknownReactions;
    reactionLog = save->reactionLog;
    if (!hasReacted())
        reopenUnfinishedScenes(episode->conditions);

    loading = true;
    for (const ElementInfo& saved : save->elements)
    {
        ElementInfo* element = getElement(saved.name);
        if (!element)
        {
            unknownElements.push_back(saved);
            continue;
        }
        // Before opening, since openElement() raises a 0 to 1 and its listeners see both values.
        element->count = saved.count;
        element->initial = saved.initial;
        openElement(saved.name, saved.unlockTime);
    }
    loading = false;
    for (ElementInfo& element : elements)
    {
        // forgetAll() put the episode's count here, which no longer holds for an element missing
        // in the save. With nothing open at all it stays, as continueGame() then gives the start
        // elements.
        if (!openedElements.empty() && !openedElements.contains(element.name))
            element.count = 0;    // used up
    }
    // After the loop, in which openElement() sets it, too.
    if (!save->rememberedElement.empty())
        rememberedElement = save->rememberedElement;
    return true;
}

// Reads the version without loading the game, and keeps it; with no readable save the current
// version counts.
int Game::getSaveVersion()
{
    if (saveVersion < 0)
    {
        std::string text;
        const bool isRead = !savePath.empty() && SaveQueue::instance().read(savePath, text);
        const std::optional<GameSave> save = isRead ? readGameSave(text, episode->reactions) : std::nullopt;
        saveVersion = save ? save->saveVersion : currentSaveVersion;
    }
    return saveVersion;
}

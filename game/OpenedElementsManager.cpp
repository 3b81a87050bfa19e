/*
 * Records each element once it is opened: those of all main episodes together, those of quests by
 * package. A game's opening event leads to addOpened, which copies the element into its record;
 * the reaction event that follows makes announceNewResults tell how many of the results were new.
 * The visible map points into the main record, so the two are cleared and rebuilt together.
 * Changes set one flag, and save then queues both files.
 */
#include "game/OpenedElementsManager.h"

#include "core/Config.h"
#include "core/Paths.h"
#include "core/SaveQueue.h"
#include "core/Xml.h"

#include <algorithm>

namespace
{
const std::string mainFile = "opened_elements_save.xml";
const std::string questFile = "quest_opened_elements_save.xml";

void writeRecord(const OpenedElementsManager::Record& record, TiXmlElement& list)
{
    for (const auto& [name, element] : record)
        element.serialize(addXmlElement(&list, "Element"));
}

OpenedElementsManager::Record readRecord(const TiXmlElement& list)
{
    OpenedElementsManager::Record record;
    for (auto* entry : getXmlChildren(&list, "Element"))
    {
        Game::ElementInfo element;
        // Of entries with the same name the first is kept.
        if (element.deserialize(entry) && !element.name.empty())
            record.try_emplace(element.name, element);
    }
    return record;
}
}

OpenedElementsManager::~OpenedElementsManager()
{
    save();
}

void OpenedElementsManager::start()
{
    // Loading comes before subscribing because it clears the record, and with it anything that
    // events had added.
    load();
    EventDispatcher::instance().subscribe("event_element_opened", this);
    EventDispatcher::instance().subscribe("event_element_reaction", this);
}

void OpenedElementsManager::clear()
{
    visible.clear();
    mainRecord.clear();
    questRecords.clear();
    addedLately.clear();
    dirty = false;    // the files may be another player's by now
}

void OpenedElementsManager::load()
{
    // Additions not yet saved are lost here, so save first to keep them. The two files are read
    // independently: when one can't be read, just its own part stays empty.
    clear();
    TiXmlDocument file;
    if (loadSavedXml(file, getSavePath(mainFile), "Elements"))
        mainRecord = readRecord(*file.RootElement());
    if (loadSavedXml(file, getSavePath(questFile), "Quests"))
    {
        for (auto* quest : getXmlChildren(file.RootElement(), "Elements"))
            questRecords[getXmlAttribute(quest, "name")] = readRecord(*quest);
    }
    refreshVisible();
}

void OpenedElementsManager::save()
{
    if (!dirty)
        return;

    // Both writers hold copies of the records, so they don't depend on this object whenever the
    // queue runs them.
    const auto writeMain = [record = mainRecord]
    {
        TiXmlElement root("Elements");
        writeRecord(record, root);
        return xmlToText(root);
    };
    const auto writeQuests = [records = questRecords]
    {
        TiXmlElement root("Quests");
        for (const auto& [package, record] : records)
        {
            TiXmlElement* quest = addXmlElement(&root, "Elements");
            quest->SetAttribute("name", package);
            writeRecord(record, *quest);
        }
        return xmlToText(root);
    };
    SaveQueue::instance().write(getSavePath(mainFile), writeMain);
    SaveQueue::instance().write(getSavePath(questFile), writeQuests);
    dirty = false;
}

void OpenedElementsManager::refreshVisible()
{
    kidsSafe = config().getBool("options_kids_safe");
    visible.clear();
    for (const auto& [name, element] : mainRecord)
        show(element);
}

void OpenedElementsManager::show(const Game::ElementInfo& element)
{
    // The element must be the copy in the main record, whose address stays the same as the map
    // grows, and not the game's own.
    if (!kidsSafe || !element.adult)
        visible[element.name] = &element;
}

bool OpenedElementsManager::addOpened(const Game* game, const Game::ElementInfo* element)
{
    if (!game || !element || !game->isPlayable())
        return false;
    // Quest elements never become visible. A game that is neither a quest nor a main episode, such
    // as a puzzle, records nothing.
    if (game->isQuest())
        return add(questRecords[game->getPackageName()], *element);

    const Game::ElementInfo* added = game->isMainEpisode() ? add(mainRecord, *element) : nullptr;
    if (added)
        show(*added);
    return added;
}

const Game::ElementInfo* OpenedElementsManager::add(Record& record, const Game::ElementInfo& element)
{
    if (element.unlockTime != 0 || element.name.empty() || record.contains(element.name))
        return nullptr;

    Game::ElementInfo& copy = record[element.name] = element;
    // Both marks belong to the state of one game. With them reset, getElementStyle gives the copy
    // a solid frame.
    copy.isFinal = false;
    copy.hasPair = true;
    // This is the game's element, not the copy, because announceNewResults looks it up by what the
    // game returns.
    addedLately.insert(&element);
    dirty = true;
    return &copy;
}

bool OpenedElementsManager::onEvent(const Event& event)
{
    const Game* game = event.sender.as<Game>();
    if (event.name == "event_element_opened")
        addOpened(game, event.data.as<Game::ElementInfo>());
    else if (const auto* reaction = event.data.as<LogicReactionInfo>(); game && reaction)
        announceNewResults(*game, reaction->result);
    return false;
}

// The results were opened, and so recorded, before the reaction was told.
void OpenedElementsManager::announceNewResults(const Game& game, const ReactionResult& result)
{
    int count = 0;
    // The set makes a result that is named twice count once.
    for (const std::string& name : std::set(result.names.begin(), result.names.end()))
    {
        const Game::ElementInfo* element = game.getElement(name);
        // Elements opened without a reaction, such as those at the start, are in addedLately too,
        // hence the look at lastOpened. This test must come before addOpened, which returns false
        // for what is already recorded.
        const bool isAdded = game.lastOpened.contains(name) && addedLately.contains(element);
        count += isAdded || addOpened(&game, element);
    }
    addedLately.clear();
    // The count is a local variable, so listeners must read it during the call.
    if (count > 0)
        sendEvent("event_element_absolutely_new_discovered", this, &count);
}

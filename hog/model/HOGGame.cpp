/*
 * Builds a game from its descriptor, lays the saved progress over it and opens it once the
 * elements it asks for are found. createFromFile() reads the descriptor with the layers and the
 * logic file that it names; load() has to come after it, since it matches saved parts by id with
 * the things and scenarios already there. Parts without a match are kept and written back by
 * save(). A change through setUnlocked() sends an event and, on opening, updates the "new" flag in
 * the config, while load() sets the lock silently.
 */
#include "hog/model/HOGGame.h"

#include "core/Config.h"
#include "core/EventDispatcher.h"
#include "core/Log.h"
#include "core/Paths.h"
#include "core/Strings.h"
#include "core/Xml.h"
#include "game/OpenedElementsManager.h"
#include "hog/model/HOGFile.h"

#include <algorithm>

namespace
{
// These numbers are stored in the config under the id plus "_new", so renumbering them would
// misread flags stored earlier.
enum NewFlag
{
    NotNew = 0,
    New = 1,
    Seen = 2
};

// Ids are parts of settings and of file names.
bool isGoodId(const std::string& id)
{
    // isalnum() is undefined for negative values other than EOF, and a UTF-8 byte such as 0xC3 is
    // negative where char is signed; hence the unsigned char.
    return !id.empty() && std::ranges::all_of(id, [](unsigned char c) { return isalnum(c) || c == '_' || c == '-'; });
}

HOGBoxInfo readBoxInfo(const TiXmlElement* element)
{
    if (!element)
        return {};
    // Without "Reward" the box keeps its reward; a 0 there turns it off.
    return {keepInside(getXmlText(element->FirstChildElement("File"))), getXmlText(element->FirstChildElement("Msg")),
            getXmlTextInt(element->FirstChildElement("Reward"), 1) != 0};
}

// For files of the picture folder; "" for one that lies elsewhere.
std::string findDataFile(const std::string& path)
{
    const std::string place = keepInside(path);
    return place.empty() ? "" : getImagePath(joinPath("/", place));
}

void writeObjects(TiXmlElement& list, const char* name, const HOGGame::Objects& objects,
                  const std::vector<TiXmlElement>& unknown)
{
    // serialize() is virtual, so an item adds its own fields to its entry.
    for (const auto& [id, object] : objects)
        object->serialize(*addXmlElement(&list, name));
    // InsertEndChild() puts in a copy, so the kept entries are still there for the next save.
    for (const TiXmlElement& entry : unknown)
        list.InsertEndChild(entry);
}

// Gives back those that only a newer version knows.
template <class Find> std::vector<TiXmlElement> readParts(const TiXmlElement* parent, const char* name, Find find)
{
    std::vector<TiXmlElement> unknown;
    for (auto* entry : getXmlChildren(parent, name))
        if (IHOGSerialize* part = find(getXmlAttribute(entry, "id")))
            part->deserialize(entry);
        else
            unknown.push_back(*entry);
    return unknown;
}
}

std::unique_ptr<HOGGame> HOGGame::createFromFile(const std::string& path)
{
    TiXmlDocument document;
    if (!loadXmlDocument(document, path))
        return nullptr;
    auto game = std::make_unique<HOGGame>();
    game->loadInfo(*document.RootElement());
    return game;
}

void HOGGame::loadInfo(const TiXmlElement& root)
{
    static int descriptorsRead = 0;
    ++descriptorsRead;
    gameId = getXmlAttribute(&root, "id");
    if (!isGoodId(gameId))
    {
        if (!gameId.empty())
            ofLog(OF_WARNING, "the id of a game has letters, digits, \"_\" and \"-\", not \"%s\"", gameId);
        gameId = "hog_game_" + intToString(descriptorsRead);
    }

    if (const TiXmlElement* info = root.FirstChildElement("Info"))
    {
        name = getXmlText(info->FirstChildElement("Name"));
        description = getXmlText(info->FirstChildElement("Desc"));
    }
    saveFile = getXmlText(root.FirstChildElement("SaveFile"));
    // A name that is no plain file name gives way to one made from the id: "forest" saves to
    // "hog_forest_save.xml", "hog_game_1" to "hog_game_1_save.xml" without a second "hog_".
    if (!isFileName(saveFile))
        saveFile = (gameId.find("hog_") == gameId.npos ? "hog_" : "") + gameId + "_save.xml";

    unlocked = getXmlTextInt(root.FirstChildElement("Unlocked"), 1) != 0;
    unlockElements = splitString(getXmlText(root.FirstChildElement("UnlockedElements")), ",; ", true);
    noticeBox = readBoxInfo(root.FirstChildElement("MBoxNotice"));
    completeBox = readBoxInfo(root.FirstChildElement("MBoxComplete"));
    StringStringProperty::deserialize(&root);
    if (has("info_bkg"))
        set("info_bkg", keepInside(std::string(get("info_bkg"))));

    const TiXmlElement* data = root.FirstChildElement("Data");
    visualFile = getXmlAttribute(data, "visual");
    loadXmlDocument(visual, findDataFile(visualFile));
    loadLogic(getXmlAttribute(data, "logic"));
    // Comes after loadLogic(), so that create() gets a game whose objects and items are already
    // filled.
    loadScenarios(root);
}

void HOGGame::loadLogic(const std::string& file)
{
    TiXmlDocument document;
    if (!loadXmlDocument(document, findDataFile(file)))
        return;

    for (auto* element : getXmlChildren(&document, "Object"))
    {
        std::unique_ptr<HOGObject> object = createObject<HOGObject>(getXmlAttribute(element, "class", "hog_object"));
        if (!object)
            continue;
        // The "Clicker" child decides on the list, not the class. Names are unique within one list
        // only: the first of two equal ones stays, while an object and an item may share a name.
        Objects& list = element->FirstChildElement("Clicker") ? items : objects;
        const std::string objectName = getXmlAttribute(element, "name");
        if (list.contains(objectName))
            continue;
        object->load(element);
        list[objectName] = std::move(object);
    }
}

void HOGGame::loadScenarios(const TiXmlElement& root)
{
    for (auto* element : getXmlChildren(&root, "Scenario"))
        scenarios.push_back(HOGScenario::create(element, *this));
}

// The save

std::string HOGGame::getSavePath() const
{
    return ::getSavePath(saveFile);
}

void HOGGame::save() const
{
    TiXmlElement root("Game");
    addXmlTextInt(addXmlElement(&root, "Unlocked"), unlocked);
    addXmlTextInt(addXmlElement(&root, "PlayedCount"), playedCount);
    addXmlTextInt(addXmlElement(&root, "VisitedCount"), visitedCount);
    writeObjects(*addXmlElement(&root, "Objects"), "Object", objects, unknownObjects);
    writeObjects(*addXmlElement(&root, "Items"), "Item", items, unknownItems);
    TiXmlElement* layerList = addXmlElement(&root, "Layers");
    // Only the names of the layers are written, and load() does not read them back.
    for (auto* layer : getXmlChildren(&visual, "Layer"))
        addXmlElement(layerList, "Layer")->SetAttribute("id", getXmlAttribute(layer, "name"));
    task.serialize(*addXmlElement(&root, "Task"));
    for (const auto& scenario : scenarios)
        scenario->serialize(*addXmlElement(&root, "Scenario"));
    for (const TiXmlElement& scenario : unknownScenarios)
        root.InsertEndChild(scenario);

    saveXml(getSavePath(), root);
}

void HOGGame::load()
{
    TiXmlDocument document;
    if (!loadSavedXml(document, getSavePath(), "Game"))
        return;

    const TiXmlElement& root = *document.RootElement();
    // Set directly and not through setUnlocked(), so a game saved as open is not marked as new
    // again on every start. A save without this entry counts as open.
    unlocked = getXmlTextInt(root.FirstChildElement("Unlocked"), 1) != 0;
    playedCount = getXmlTextInt(root.FirstChildElement("PlayedCount"));
    visitedCount = getXmlTextInt(root.FirstChildElement("VisitedCount"));
    unknownObjects =
        readParts(root.FirstChildElement("Objects"), "Object", [&](const auto& id) { return findObject(id, objects); });
    unknownItems =
        readParts(root.FirstChildElement("Items"), "Item", [&](const auto& id) { return findObject(id, items); });
    unknownScenarios = readParts(&root, "Scenario", [&](const auto& id) { return findScenario(id); });
    task.deserialize(root.FirstChildElement("Task"));
}

// Opening

void HOGGame::setUnlocked(bool newUnlocked)
{
    if (newUnlocked == unlocked)
        return;
    unlocked = newUnlocked;
    onUnlockChanged();
}

void HOGGame::onUnlockChanged()
{
    // The flag comes before the event, so a listener that asks isNewGame() gets the answer for the
    // opened game.
    if (unlocked)
        markNewOnUnlock();
    sendEvent(unlocked ? "e_hog_game_unlocked" : "e_hog_game_locked", this);
}

bool HOGGame::checkUnlock()
{
    if (unlocked)
        return false;
    const auto& opened = getOpenedElements()->getElements();
    // With "house, rainbow" asked for and only house found, all_of() gives false, setUnlocked()
    // changes nothing and the result is false. An empty list gives true, so a locked game that
    // asks for nothing opens at the first check.
    setUnlocked(std::ranges::all_of(unlockElements, [&](const auto& element) { return opened.contains(element); }));
    return unlocked;
}

void HOGGame::markNewOnUnlock()
{
    // Seen stays: a game that is locked and opened again does not become new a second time.
    if (config().getSignedInt(gameId + "_new") != Seen)
        config().setSignedInt(gameId + "_new", New);
}

bool HOGGame::isNewGame() const
{
    return config().getSignedInt(gameId + "_new") == New;
}

void HOGGame::resetNewFlag()
{
    if (!isNewGame())
        return;
    config().setSignedInt(gameId + "_new", Seen);
    sendEvent("e_hog_reset_flag_new_game", this);
}

// Finding

HOGObject* HOGGame::findObject(const std::string& wanted, const Objects& among) const
{
    const auto entry = among.find(wanted);
    // A thing without a name is stored under "", and the check for an empty name keeps it from
    // being found.
    return wanted.empty() || entry == among.end() ? nullptr : entry->second.get();
}

HOGScenario* HOGGame::findScenario(const std::string& wanted) const
{
    const auto scenario = std::ranges::find(scenarios, wanted, [](const auto& entry) { return entry->id; });
    return wanted.empty() || scenario == scenarios.end() ? nullptr : scenario->get();
}

HOGScenario* HOGGame::nextScenario(const std::string& after) const
{
    const auto scenario = std::ranges::find(scenarios, after, [](const auto& entry) { return entry->id; });
    if (after.empty() || scenario == scenarios.end())
        return nullptr;
    // With the scenarios "words" and "any", "words" leads to "any" and "any" to itself, so the
    // iterator that is read never stands at end().
    return (scenario + 1 == scenarios.end() ? scenario : scenario + 1)->get();
}

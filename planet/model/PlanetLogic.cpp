/*
 * Builds the table of elements that have a place on the planet and tracks which of them the player
 * has found and seen. reload() fills it from the layout file, lays the saved times over it and
 * then derives opened from the games, each step relying on the one before. Keys are in lower case.
 * Only shownTime goes into the save, as opened is worked out again by refreshOpened().
 * onGameReset() saves what it changes, while the methods that stamp or clear times for display
 * leave that to their caller.
 */
#include "planet/model/PlanetLogic.h"

#include "core/Clock.h"
#include "core/Config.h"
#include "core/Device.h"
#include "core/Geometry.h"
#include "core/Paths.h"
#include "core/Random.h"
#include "core/SaveQueue.h"
#include "core/Strings.h"
#include "core/Xml.h"
#include "game/state/GameFlow.h"
#include "progression/tutorials/TurorialMng.h"

#include <algorithm>

static const char* const saveFile = "planet_save.xml";

PlanetLogic::PlanetLogic()
{
    addToReloadList(this);
    reload();
}

// Both lists are emptied first: loadSave() appends to unknownElements, so its entries would double
// with each reload. Pointers from findElement() are invalid afterwards.
void PlanetLogic::reload()
{
    elements.clear();
    unknownElements.clear();
    load();
}

void PlanetLogic::load()
{
    std::string text;
    TiXmlDocument planet;
    const std::string path = getImagePath("planet/planet.xml", 0);
    if (!Device::instance()->readFile(path, text) || !parseXmlDocument(planet, text, path))
        return;

    // Taken from the whole chain, locked games included, so that an element has its entry before
    // its game can be played. Layers that name no element are left out, and of two layers with one
    // name the first stays.
    const std::set<std::string> names = collectElementNames(All, false, true);
    for (auto* layer : getXmlChildren(&planet, "Layer"))
    {
        const std::string name = toLower(getXmlAttribute(layer, "name"));
        if (names.contains(name))
            elements.try_emplace(name, std::make_unique<PlanetElement>(name));
    }

    const GameFlow& flow = *gameFlow();
    if (const Game* const first = flow.getGame(flow.packageList.mainPackage))
        for (const std::string& name : first->getEpisode()->startElements)
            if (PlanetElement* const element = findElement(name))
            {
                // Stamped as seen, so that initial elements don't come up as news; a time from the
                // save then replaces this one. initial lasts, while opened is set again by
                // refreshOpened() below.
                element->opened = element->initial = true;
                element->shownTime = currentTime();
            }
    loadSave();
    introMode = false;
    refreshOpened(false);
}

// Queries

PlanetElement* PlanetLogic::findElement(const std::string& name) const
{
    const auto element = elements.find(toLower(name));
    return element == elements.end() ? nullptr : element->second.get();
}

// The map is sorted, so the first name in order wins. In introMode the marks alone decide, which
// lets elements show themselves that the player hasn't opened yet.
PlanetElement* PlanetLogic::findNews() const
{
    const auto isNews = [this](const auto& entry)
    { return entry.second->shownTime == 0 && (introMode ? entry.second->introMark : entry.second->opened); };
    const auto news = std::ranges::find_if(elements, isNews);
    return news == elements.end() ? nullptr : news->second.get();
}

template <class Condition> int PlanetLogic::count(Condition condition) const
{
    return static_cast<int>(
        std::ranges::count_if(elements, [&](const auto& entry) { return condition(*entry.second); }));
}

int PlanetLogic::countNewElements() const
{
    return count([](const PlanetElement& element) { return element.isNew(); });
}

int PlanetLogic::countDiscoveredElements() const
{
    return count([](const PlanetElement& element) { return element.isDiscovered(); });
}

// Of the main games in their order; up to the current one, or of all.
std::set<std::string> PlanetLogic::collectElementNames(Kind kind, bool onlyUnlocked, bool wholeChain) const
{
    // Names are lowered to match the keys of elements. When the current game isn't in the chain,
    // the break is never reached and the whole chain is taken.
    std::set<std::string> names;
    const GameFlow& flow = *gameFlow();
    const Game* const current = flow.getCurrentGame();
    for (const std::string& package : flow.packageList.getChain(flow.packageList.mainPackage, true))
    {
        const Game* const game = flow.getGame(package);
        if (!game || (onlyUnlocked && !game->isPlayable()))
            continue;
        if (kind == All)
            for (const auto& [name, element] : game->getEpisode()->elementTable.elements)
                names.insert(toLower(name));
        else
            for (const auto& [name, element] :
                 kind == Opened ? game->getOpenedElements() : game->getAvailableElements())
                names.insert(toLower(name));
        if (!wholeChain && game == current)
            break;
    }
    return names;
}

// Progress

void PlanetLogic::refreshOpened(bool saves)
{
    // opened is set both ways: an element also loses it when none of the games collected here has
    // it open.
    const std::set<std::string> names = collectElementNames(Opened, true, false);
    bool isAnyOpened = false;
    for (const auto& [name, element] : elements)
    {
        element->opened = names.contains(name);
        isAnyOpened = isAnyOpened || element->opened;
    }
    // While nothing is opened nothing is written, so a table left empty by an unreadable layout
    // doesn't replace the file here.
    if (isAnyOpened && saves)
        save();
}

void PlanetLogic::onGameReset(const Game* game)
{
    if (!game || !game->isMainEpisode())
        return;    // elsewhere there are elements of the same names, which the planet doesn't show

    bool changed = false;
    for (const auto& [name, info] : game->getEpisode()->elementTable.elements)
    {
        PlanetElement* const element = findElement(name);
        // Initial elements keep their state. A cleared element that another game still has open
        // can return with the next refreshOpened(), and is then new again because its time is 0.
        if (!element || !element->isDiscovered())
            continue;
        element->opened = element->introMark = false;
        element->shownTime = 0;
        changed = true;
    }
    if (changed)
        save();

    if (game->getPackageName() == "main_game_1")
    {
        config().setBool("showed_intro", false);
        SaveQueue::instance().deleteFile(getSavePath("tutorials_save.xml"));
        getTutorials()->reload();
    }
}

// Works in memory only: the saved times come back with the next reload() unless save() is called.
void PlanetLogic::resetDiscoveredElements()
{
    for (const auto& [name, element] : elements)
        if (element->isDiscovered())
            element->shownTime = 0;
}

void PlanetLogic::stampNewElements()
{
    for (const auto& [name, element] : elements)
        if (element->isNew())
            element->shownTime = currentTime();
}

// The introduction

void PlanetLogic::clearIntroMarks()
{
    for (const auto& [name, element] : elements)
        if (element->introMark)
        {
            element->introMark = false;
            // The time goes back to 0 too, or an element seen during the introduction would not
            // count as new once it is opened.
            element->shownTime = 0;
        }
}

void PlanetLogic::markIntroElements(float angle)
{
    // The cast cuts towards zero: 1.4 gives a limit of 1, -1.4 gives 3, and whatever lies between
    // -1 and 1 gives 2.
    const int limit = 2 - static_cast<int>(randomFloat(-2, 2));
    const float middle = normalizeAngle(angle), reach = 10;
    int marked = 0;
    for (const auto& [name, element] : elements)
    {
        // For a middle of 90 this accepts places from 80 to 100, both ends included.
        const bool isNear = element->angle >= middle - reach && element->angle <= middle + reach;
        if (marked >= limit || !isNear || name == "earth" || name == "fire" || name == "water")
            continue;
        // A time of 0 lets findNews() pick the element up in introMode. Marks from earlier calls
        // count towards the limit but keep their time, so what has been shown isn't shown twice.
        if (!element->introMark && randomFloat() >= 0.5f)
        {
            element->introMark = true;
            element->shownTime = 0;
        }
        if (element->introMark)
            ++marked;
    }
}

// The save

void PlanetLogic::save() const
{
    TiXmlElement root("Planet");
    TiXmlElement* const list = addXmlElement(&root, "Elements");
    for (const auto& [name, element] : elements)
    {
        TiXmlElement* const entry = addXmlElement(list, "Element");
        entry->SetAttribute("id", name);
        addXmlTextInt(addXmlElement(entry, "showed"), element->shownTime);
    }
    // Written back as they were read, so that the times of elements without a place survive this
    // save.
    for (const TiXmlElement& entry : unknownElements)
        list->InsertEndChild(entry);
    // The text is made while root still exists, and the lambda carries its own copy. It must not
    // refer to root, which ends with this method.
    SaveQueue::instance().write(getSavePath(saveFile), [text = xmlToText(root)] { return text; });
}

void PlanetLogic::loadSave()
{
    TiXmlDocument document;
    if (!loadSavedXml(document, getSavePath(saveFile), "Planet"))
        return;
    const TiXmlElement* const list = document.RootElement()->FirstChildElement("Elements");
    for (auto* entry : getXmlChildren(list, "Element"))
        if (PlanetElement* const element = findElement(getXmlAttribute(entry, "id")))
            element->shownTime = getXmlTextTime(entry->FirstChildElement("showed"));
        else
            unknownElements.push_back(*entry);
}

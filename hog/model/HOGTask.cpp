/*
 * Runs one round of searching at a time: activate picks a scenario and splits the game's items
 * into those to find and mere decoration, markFound counts the finds, and finish resets the items
 * and counts the round. The scenario's id and the count outlive a round, and from them the next
 * activate tells whether to stay or move on. Whether a task runs is told by the scenario pointer
 * alone. The lists point to items that the game owns, so a save stores names instead.
 */
#include "hog/model/HOGTask.h"

#include "core/Random.h"
#include "core/Xml.h"
#include "hog/model/HOGGame.h"

#include <algorithm>

namespace
{
void shuffle(HOGTask::Items& items)
{
    // The bound i + 1 lets an item also stay in its place, which an even shuffle needs.
    for (size_t i = 1; i < items.size(); ++i)
        std::swap(items[i], items[randomIndex(static_cast<int>(i) + 1)]);
}

void removeFirst(HOGTask::Items& items, int count)
{
    items.erase(items.begin(), items.begin() + std::clamp(count, 0, static_cast<int>(items.size())));
}

HOGTask::Items without(const HOGTask::Items& items, const HOGTask::Items& taken)
{
    HOGTask::Items rest;
    std::ranges::copy_if(items, std::back_inserter(rest),
                         [&](HOGItemObject* item) { return std::ranges::find(taken, item) == taken.end(); });
    return rest;
}

void writeItems(TiXmlElement& task, const char* name, const HOGTask::Items& items)
{
    TiXmlElement* list = addXmlElement(&task, name);
    for (const HOGItemObject* item : items)
        addXmlText(addXmlElement(list, "Item"), item->name);
}
}

// Each scenario gives its number of tasks, then the next one takes over. The last one never ends.
HOGScenario* HOGTask::chooseScenario()
{
    // With repeat = 3, a count of 0 to 2 keeps the scenario; at 3 the next one is asked for and
    // the count starts again at 0.
    HOGScenario* chosen = game.findScenario(scenarioId);
    if (!chosen)    // the first task, or the game has changed since
    {
        chosen = game.scenarios.empty() ? nullptr : game.scenarios.front().get();
        count = 0;
    }
    else if (count >= chosen->repeat)
    {
        chosen = game.nextScenario(scenarioId);
        count = 0;
    }
    scenarioId = chosen ? chosen->id : "";
    return chosen;
}

void HOGTask::activate()
{
    if (isActive())
        return;
    scenario = chooseScenario();
    if (!scenario)
        return;

    // The mode has to be settled first, because chooseAtRandom filters by it.
    mode = scenario->pickMode();
    const Items all = getAllItems();
    if (scenario->objectNames.empty())
        chooseAtRandom(all);
    else
        chooseNamed(all);

    found = 0;
    toFind = static_cast<int>(activeItems.size());
    // All items are reset before the chosen ones are marked, so that no state of an earlier round
    // remains.
    for (HOGItemObject* item : all)
        item->state = HOGObject::Present;
    for (HOGItemObject* item : activeItems)
    {
        item->state = HOGObject::ToFind;
        item->onBoard = false;
    }
}

void HOGTask::chooseAtRandom(const Items& all)
{
    // An item without an outline or a recipe can't be asked for in that mode, but it can still
    // turn up as decoration.
    activeItems = all;
    if (mode == HOGSilhouettes)
        std::erase_if(activeItems, [](const HOGItemObject* item) { return item->contoursFile.empty(); });
    else if (mode == HOGRecipes)
        std::erase_if(activeItems, [](const HOGItemObject* item) { return item->reactions.empty(); });
    shuffle(activeItems);
    // With 30 fitting items and 7 wanted, 23 are removed. With only 5 the count is -2, which
    // removeFirst clamps to 0, and all 5 stay.
    removeFirst(activeItems, static_cast<int>(activeItems.size()) - std::max(scenario->objectCount(), 0));

    decorations = without(all, activeItems);
    // If 24 are to be shown and 7 are sought, 17 decorations stay. When there are fewer than that,
    // the list is left as it is.
    const int needed = scenario->shownCount() - static_cast<int>(activeItems.size());
    if (needed < static_cast<int>(decorations.size()))
        decorations.resize(std::max(needed, 0));
}

// The names keep their order and are not filtered by mode. One that leads to no item is passed
// over, so fewer things may be sought than objectCount says. Items are appended, which relies on
// clear having emptied the list.
void HOGTask::chooseNamed(const Items& all)
{
    for (const std::string& name : scenario->objectNames)
        if (auto* item = dynamic_cast<HOGItemObject*>(game.findObject(name, game.items)))
            activeItems.push_back(item);

    decorations = without(all, activeItems);
    const int shown = scenario->shownCount(), rest = static_cast<int>(decorations.size());
    if (shown != static_cast<int>(all.size()))
        removeFirst(decorations, rest + static_cast<int>(activeItems.size()) - std::min(shown, rest));
}

void HOGTask::finish()
{
    if (!isActive())
        return;
    ++count;
    // The mark is only ever added here: one that came from a save stays, even while the new count
    // is still short of repeat.
    scenario->complete |= count >= scenario->repeat;
    for (HOGItemObject* item : getAllItems())
        item->state = HOGObject::Present;
    clear();
}

// Leaves scenarioId and count alone, as the next choice of a scenario needs them. The progress
// numbers also stay readable until another round sets them.
void HOGTask::clear()
{
    scenario = nullptr;
    mode = 0;
    activeItems.clear();
    decorations.clear();
}

void HOGTask::markFound(HOGItemObject& item)
{
    // A second call for the same item finds it in the state Found, so it is counted once.
    if (item.state != HOGObject::ToFind || std::ranges::find(activeItems, &item) == activeItems.end())
        return;
    item.state = HOGObject::Found;
    ++found;
}

// Asks the items themselves and not the counter. With an empty list it is true.
bool HOGTask::allFound() const
{
    return std::ranges::all_of(activeItems, &HOGObject::isFound);
}

HOGTask::Items HOGTask::getAllItems() const
{
    Items all;
    for (const auto& [name, object] : game.items)
        if (auto* item = dynamic_cast<HOGItemObject*>(object.get()))
            all.push_back(item);
    return all;
}

// The save

void HOGTask::serialize(TiXmlElement& element) const
{
    if (!scenarioId.empty())
    {
        element.SetAttribute("scenario", scenarioId);
        element.SetAttribute("count", count);
    }
    element.SetAttribute("active", isActive());
    if (!isActive())
        return;

    element.SetAttribute("mode", mode);
    writeItems(element, "Active", activeItems);
    writeItems(element, "Decoration", decorations);
    TiXmlElement* progress = addXmlElement(&element, "Progress");
    progress->SetAttribute("first", found);
    progress->SetAttribute("second", toFind);
}

void HOGTask::deserialize(const TiXmlElement* element)
{
    // Cleared first, so that the early returns below leave no task running, while the id and count
    // read here still let activate go on from there.
    clear();
    scenarioId = getXmlAttribute(element, "scenario");
    count = std::max(getXmlAttributeInt(element, "count"), 0);

    const int savedMode = getXmlAttributeInt(element, "mode");
    // A running task is saved with the one mode picked for it, so HOGAnyMode is refused too.
    const bool isKnownMode = savedMode == HOGWords || savedMode == HOGSilhouettes || savedMode == HOGRecipes;
    if (getXmlAttributeInt(element, "active") == 0 || !isKnownMode)
        return;
    scenario = game.findScenario(scenarioId);
    if (!scenario)    // the game has changed since: another task begins
        return;

    mode = savedMode;
    activeItems = readItems(element->FirstChildElement("Active"));
    decorations = readItems(element->FirstChildElement("Decoration"));
    const TiXmlElement* progress = element->FirstChildElement("Progress");
    // The limit of 0 also keeps the clamp below valid, as its upper bound must not lie under its
    // lower one.
    toFind = std::max(getXmlAttributeInt(progress, "second", static_cast<int>(activeItems.size())), 0);
    found = std::clamp(getXmlAttributeInt(progress, "first"), 0, toFind);
}

// Names that lead to no item are dropped, so the list can be shorter than the saved one.
HOGTask::Items HOGTask::readItems(const TiXmlElement* list) const
{
    Items items;
    for (auto* entry : getXmlChildren(list, "Item"))
        if (auto* item = dynamic_cast<HOGItemObject*>(game.findObject(getXmlText(entry), game.items)))
            items.push_back(item);
    return items;
}

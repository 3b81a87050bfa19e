/*
 * Turns the XML description of a run of tasks into numbers that a task can ask for: how many
 * things to find, how many to show, and in which mode. The description comes from load, while a
 * save carries only the id and the completion mark, and reading it back restores just the mark.
 */
#include "hog/model/HOGScenario.h"

#include "core/Random.h"
#include "core/Xml.h"
#include "hog/model/HOGGame.h"

#include <algorithm>

std::unique_ptr<HOGScenario> HOGScenario::create(const TiXmlElement* element, const HOGGame& game)
{
    if (!element)
        return nullptr;
    // The constructor is private, so std::make_unique could not call it.
    std::unique_ptr<HOGScenario> scenario(new HOGScenario(game));
    scenario->load(element);
    return scenario;
}

void HOGScenario::load(const TiXmlElement* element)
{
    id = getXmlAttribute(element, "id");
    objectsAttr = getXmlAttributeInt(element, "objects");
    of = getXmlAttributeInt(element, "of");
    repeat = getXmlAttributeInt(element, "repeat", 1);
    mode = getXmlAttributeInt(element, "mode");

    objectNames.clear();
    const TiXmlElement* list = element->FirstChildElement("Objects");
    for (auto* entry : getXmlChildren(list, "Object"))
        if (const std::string name = getXmlAttribute(entry, "name"); !name.empty())
            objectNames.push_back(name);
}

void HOGScenario::serialize(TiXmlElement& element) const
{
    element.SetAttribute("id", id);
    addXmlTextInt(addXmlElement(&element, "Complet"), complete);
}

void HOGScenario::deserialize(const TiXmlElement* element)
{
    complete = element && getXmlTextInt(element->FirstChildElement("Complet")) != 0;
}

int HOGScenario::objectCount() const
{
    return objectNames.empty() ? objectsAttr : static_cast<int>(objectNames.size());
}

int HOGScenario::shownCount() const
{
    const int all = static_cast<int>(game.items.size());
    if (of <= 0)
        return all;
    // With 7 to find, of = 24 and 20 items in the game, this gives 20. With of = 5 it gives 7,
    // since what is sought has to be shown.
    return of < objectCount() ? objectCount() : std::min(of, all);
}

// A draw of 0.7 is cut to 0 and gives 1, 1.5 gives 2 and 2.1 gives 4. A fixed mode is returned as
// it is.
int HOGScenario::pickMode() const
{
    // Recipes take the longest and come half as often as the others.
    return mode == HOGAnyMode ? 1 << static_cast<int>(randomFloat(0, 2.4f)) : mode;
}

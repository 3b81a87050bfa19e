#include "game/state/AvailableElements.h"

#include "game/data/LogicEpisode.h"

#include <utility>

void AvailableElements::choose(const LogicEpisode& episode, std::vector<ElementInfo>& all, bool kidsSafe)
{
    closeAll();
    elements.clear();
    groups = kidsSafe ? GroupMap() : episode.elementTable.groups;
    for (ElementInfo& element : all)
    {
        if (kidsSafe && element.adult)
            continue;
        elements.emplace_hint(elements.end(), element.name, &element);
        if (kidsSafe)
            groups.insert(*episode.elementTable.groups.find(element.group));
    }
    chooseReactions(episode, all);
}

void AvailableElements::chooseReactions(const LogicEpisode& episode, std::vector<ElementInfo>& all)
{
    setReactions(episode.reactions, all);
    const NumberedReactions& numbered = reactions->getNumbered();
    const Marks available = mark(elements);
    std::vector<LogicReactionInfo> chosen;
    for (std::size_t i = 0; i < numbered.size(); ++i)
    {
        if (areAllMarked(numbered.sourcesOf(i), available) && areAllMarked(numbered.resultsOf(i), available))
            chosen.push_back((*reactions)[i]);
    }
    if (chosen.size() < numbered.size())
        setReactions(std::make_shared<const ReactionTable>(std::move(chosen)), all);
}

void AvailableElements::setReactions(std::shared_ptr<const ReactionTable> table, std::vector<ElementInfo>& all)
{
    reactions = std::move(table);
    const auto none = static_cast<std::uint32_t>(reactions->getNameCount());
    for (ElementInfo& element : all)
        element.tableNumber = reactions->findNumber(element.name).value_or(none);
}

bool AvailableElements::open(ElementInfo& element)
{
    if (!elements.contains(element.name))
        return false;
    opened[element.name] = &element;
    openedByGroup[element.group][element.name] = &element;
    return openedGroups.insert(*groups.find(element.group)).second;
}

void AvailableElements::close(const ElementInfo& element)
{
    if (!opened.erase(element.name))
        return;
    ElementMap& group = openedByGroup[element.group];
    group.erase(element.name);
    if (group.empty())
    {
        openedByGroup.erase(element.group);
        openedGroups.erase(element.group);
    }
}

void AvailableElements::closeAll()
{
    opened.clear();
    openedGroups.clear();
    openedByGroup.clear();
}

Marks AvailableElements::mark(const ElementMap& chosen) const
{
    Marks marks(reactions->getNameCount() + 1);
    for (const auto& [name, element] : chosen)
        marks[element->tableNumber] = true;
    return marks;
}

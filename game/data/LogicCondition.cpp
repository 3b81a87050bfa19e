/*
 * Reads the conditions of an episode, finds the one whose actions are due and keeps track of which
 * actions have run. Conditions are created by class name through the factory and kept in a map by
 * id, which also ties them to their saved state. Saving writes the done marks of the actions, and
 * reading matches them by id where there is one and by place otherwise. The conditions must
 * therefore be loaded before their state is read.
 */
#include "game/data/LogicCondition.h"

#include "core/Log.h"
#include "core/Strings.h"
#include "core/Xml.h"
#include "game/data/Conditions.h"

#include <algorithm>

namespace
{
// Conditions without an id are known by their place.
std::string idOf(const std::string& id, int position)
{
    // The third condition without an id is "_2". Loading and reading a save both use this, so that
    // they arrive at the same name.
    return id.empty() ? "_" + intToString(position) : id;
}

void readCompleted(const TiXmlElement& state, Command& action)
{
    // Without the attribute the action keeps the mark it has.
    if (const std::string* completed = state.Attribute(std::string("completed")))
        action.done = stringToBool(*completed);
}

// The actions that have an id are found by it, so that new ones may come between them.
void readActionStates(const TiXmlElement& element, LogicCondition& condition)
{
    const TiXmlElement* state = element.FirstChildElement("Command");
    // The first command decides for all: if it has an id, those without one are passed over.
    if (state && state->Attribute("id"))
    {
        for (auto* named : getXmlChildren(&element, "Command"))
        {
            const std::string id = getXmlAttribute(named, "id");
            // An empty id would match the first action that has none.
            if (Command* action = id.empty() ? nullptr : findConditionAction(condition, id))
                readCompleted(*named, *action);
        }
        return;
    }

    // Ends with the shorter of the two lists, so further actions keep their marks and further
    // commands are ignored.
    for (Command& action : condition.actions)
    {
        if (!state)
            return;
        readCompleted(*state, action);
        state = state->NextSiblingElement("Command");
    }
}
}

void LogicCondition::load(const TiXmlElement* element)
{
    // An id that is already set stays when the XML has none.
    id = getXmlAttribute(element, "id", id);
    loadParams(element);
}

void LogicCondition::loadParams(const TiXmlElement* element)
{
    readCommandFromXml(element, actions);
    readCommandsFromXml(element, "Action", actions);
}

void LogicCondition::resetActions()
{
    for (Command& action : actions)
        action.done = false;
}

void LogicCondition::completeActions()
{
    for (Command& action : actions)
        action.done = true;
}

bool LogicCondition::areActionsDone() const
{
    return std::ranges::all_of(actions, &Command::done);
}

std::unique_ptr<LogicCondition> createLogicCondition(const std::string& className)
{
    return createObject<LogicCondition>(className);
}

void readConditions(const TiXmlElement* parent, ConditionSet& conditions, const std::string& path)
{
    for (int next = 0; auto* element : getXmlChildren(parent, "Condition"))
    {
        // Counted before anything can be refused, so that an unknown class does not shift the
        // names of the conditions after it.
        const int position = next++;
        const std::string className = getXmlAttribute(element, "class");
        std::unique_ptr<LogicCondition> condition = createLogicCondition(className);
        if (!condition)
        {
            ofLog(OF_WARNING, "%s:%d: there is no condition of class \"%s\"", path, element->Row(), className);
            continue;
        }

        condition->load(element);
        condition->id = idOf(condition->id, position);
        // Copied because the condition is moved into the map before the warning needs the id.
        const std::string id = condition->id;
        if (!conditions.try_emplace(id, std::move(condition)).second)
            ofLog(OF_WARNING, "%s:%d: there is a condition \"%s\" already", path, element->Row(), id);
    }
}

LogicCondition* findPendingCondition(const ConditionSet& conditions)
{
    for (const auto& [id, condition] : conditions)
    {
        // The test is asked only while actions are left. The map sorts ids as text, so "_10" comes
        // before "_2".
        if (!condition->areActionsDone() && condition->check())
            return condition.get();
    }
    return nullptr;
}

void resetConditionActions(const ConditionSet& conditions, bool initialOnly)
{
    for (const auto& [id, condition] : conditions)
    {
        // With initialOnly the other conditions keep their marks, so their finished actions do not
        // run again.
        if (!initialOnly || dynamic_cast<Conditions::Initial*>(condition.get()))
            condition->resetActions();
    }
}

Command* findConditionAction(LogicCondition& condition, const std::string& id)
{
    const auto action = std::ranges::find(condition.actions, id, &Command::id);
    // Points into the vector, so it is good only until actions are added or removed.
    return action == condition.actions.end() ? nullptr : &*action;
}

void writeConditionState(const ConditionSet& conditions, TiXmlElement* parent)
{
    for (const auto& [id, condition] : conditions)
    {
        TiXmlElement* element = addXmlElement(parent, "Condition");
        element->SetAttribute("id", id);
        condition->saveState(element);
        for (const Command& action : condition->actions)
        {
            // Actions without an id are written as well, since their place is all that identifies
            // them.
            TiXmlElement* state = addXmlElement(element, "Command");
            if (!action.id.empty())
                state->SetAttribute("id", action.id);
            state->SetAttribute("completed", action.done ? 1 : 0);
        }
    }
}

std::vector<TiXmlElement> readConditionState(const TiXmlElement* parent, const ConditionSet& conditions)
{
    // Copies, which stay valid after the document they come from is gone.
    std::vector<TiXmlElement> unknown;
    for (int next = 0; auto* element : getXmlChildren(parent, "Condition"))
    {
        const int position = next++;
        const std::string* id = element->Attribute(std::string("id"));
        // An empty id is replaced by the place, but an element with no id attribute at all is
        // skipped.
        const auto condition = id ? conditions.find(idOf(*id, position)) : conditions.end();
        if (condition != conditions.end())
        {
            condition->second->loadState(element);
            readActionStates(*element, *condition->second);
        }
        else if (id && !id->empty())
            unknown.push_back(*element);
    }
    return unknown;
}

#pragma once

#include "core/Factory.h"
#include "ui/CommandHandler.h"

#include <map>
#include <memory>
#include <string>
#include <tinyxml.h>
#include <vector>

// A step in the course of an episode: once the test holds, the actions run one after another.
class LogicCondition : public im::FactoryObject
{
public:
    std::string id;
    std::vector<Command> actions;

    virtual void load(const TiXmlElement* element);    // the id, then loadParams
    void loadParams(const TiXmlElement* element);      // the actions
    virtual void saveState(TiXmlElement* element) const {}
    virtual void loadState(const TiXmlElement* element) {}

    virtual void resetActions();
    virtual void completeActions();
    virtual bool areActionsDone() const;    // also without any

    virtual bool check() { return false; }
    virtual std::string getProgressText() const { return ""; }
    virtual void skip() {}    // passed in a game of an older version
};

using ConditionSet = std::map<std::string, std::unique_ptr<LogicCondition>>;    // by id

std::unique_ptr<LogicCondition> createLogicCondition(const std::string& className);
// <Condition id="check_finish" class="all_elements"><Action id="finish" cmd="finish"/></Condition>
void readConditions(const TiXmlElement* parent, ConditionSet& conditions, const std::string& path);    // of the file
LogicCondition* findPendingCondition(const ConditionSet& conditions);    // the first that has something to do now
void resetConditionActions(const ConditionSet& conditions, bool initialOnly);
Command* findConditionAction(LogicCondition& condition, const std::string& id);

// Which actions have run, as a part of the game's save.
void writeConditionState(const ConditionSet& conditions, TiXmlElement* parent);
// Gives back the states of conditions that only a newer version knows.
std::vector<TiXmlElement> readConditionState(const TiXmlElement* parent, const ConditionSet& conditions);

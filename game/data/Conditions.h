#pragma once

#include "game/data/LogicCondition.h"

// Tests of the player's progress in the current game.
namespace Conditions
{
class Initial : public LogicCondition    // "initial"
{
public:
    bool check() override { return true; }
};

class ElementsCondition : public LogicCondition
{
public:
    void load(const TiXmlElement* element) override;    // elements="Fire,Water"

protected:
    std::vector<std::string> elements;
};

class CheckElements : public ElementsCondition    // "check_elements": all are there
{
public:
    bool check() override;
    std::string getProgressText() const override;
};

class AnyElement : public ElementsCondition    // "any_element"
{
public:
    bool check() override;
};

class AnyElementReaction : public ElementsCondition    // "any_element_reaction": one was made again
{
public:
    bool check() override;
};

class CountElements : public LogicCondition    // "count_elements" count="20"
{
public:
    void load(const TiXmlElement* element) override;
    bool check() override;
    std::string getProgressText() const override;

private:
    int count = 0;
};

class AllElements : public LogicCondition    // "all_elements"
{
public:
    bool check() override;
};

class QuestElements : public LogicCondition    // "quest_elements"
{
public:
    bool check() override;
    std::string getProgressText() const override;
};

class LastElement : public ElementsCondition    // "last_element": the quest lacks nothing but one of these
{
public:
    bool check() override;
};

class ProgressPercents : public LogicCondition    // "progress_percents" percents="80" game="main_game_1"
{
public:
    void load(const TiXmlElement* element) override;
    bool check() override;
    std::string getProgressText() const override;

private:
    int getPercents() const;

    int percents = 0;
    std::string game;    // "": the main games together
};
}

void registerAchievementConditions();

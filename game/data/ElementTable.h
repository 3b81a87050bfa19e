#pragma once

#include "game/data/LogicElementInfo.h"

#include <map>
#include <string>

struct GroupInfo
{
    std::string name;
    bool adultOnly = false;    // every element in it is for adults
};

// The elements of an episode and their groups, by name.
struct ElementTable
{
    std::map<std::string, LogicElementInfo> elements;
    std::map<std::string, GroupInfo> groups;
    bool hasQuestElements = false;
};

// <Elements><Element group="Flames" adult="1" quest="1" remember="1" tags="" jsondata="">Fire</Element>...
// Of several elements with one name the first counts.
void readElementList(ElementTable& table, const std::string& path);

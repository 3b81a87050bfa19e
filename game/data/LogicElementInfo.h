#pragma once

#include "core/StringStringProperty.h"

#include <string>

// An element as its episode defines it.
class LogicElementInfo : public ISerializable
{
public:
    int count = 0;         // what a game starts with
    bool adult = false;    // left out while the kids-safe option is on
    bool quest = false;    // all of these make the quest complete
    std::string name;
    std::string group;
    std::string tags;
    std::string jsondata;
    bool asLast = false;    // the game remembers it when it opens

    bool serialize(TiXmlElement* element) const override;    // all but the count
    bool deserialize(const TiXmlElement* element) override;
};

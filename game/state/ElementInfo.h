#pragma once

#include "game/data/ElementTable.h"

#include <cstdint>
#include <map>
#include <string>

// An element in a game of the player; `count` is how often it was obtained.
class ElementInfo : public LogicElementInfo
{
public:
    ElementInfo() = default;
    explicit ElementInfo(const LogicElementInfo& definition) : LogicElementInfo(definition) {}

    int64_t unlockTime = 0;           // seconds since 1970; 0: ready
    bool isFinal = false;             // nothing more can be made of it
    bool hasPair = false;             // something can be made of it now
    bool initial = false;             // given by the episode, not made by the player
    std::uint32_t tableNumber = 0;    // in the reaction table; one after the last without any reaction

    bool serialize(TiXmlElement* element) const override;
    bool deserialize(const TiXmlElement* element) override;
};

using ElementMap = std::map<std::string, ElementInfo*>;
using GroupMap = std::map<std::string, GroupInfo>;

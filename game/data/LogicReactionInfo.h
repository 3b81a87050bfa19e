#pragma once

#include "core/TimeHolder.h"
#include "game/data/SortedNames.h"

#include <map>
#include <string>

// Names of elements in order. An element with itself stands there twice.
class ReactionInfoBase
{
public:
    ReactionInfoBase() = default;
    ReactionInfoBase(const std::string& first, const std::string& second) : names{first, second} {}
    virtual ~ReactionInfoBase() = default;
    ReactionInfoBase(const ReactionInfoBase&) = default;
    ReactionInfoBase(ReactionInfoBase&&) = default;
    ReactionInfoBase& operator=(const ReactionInfoBase&) = default;
    ReactionInfoBase& operator=(ReactionInfoBase&&) = default;

    SortedNames names;
};

// What the player puts together.
class ReactionSource : public ReactionInfoBase
{
    using ReactionInfoBase::ReactionInfoBase;
};

// What comes of it; no names when nothing does.
class ReactionResult : public ReactionInfoBase
{
public:
    std::map<std::string, bool> flags;    // marks the results that are to be shown first
};

bool getMapFlag(const std::string& name, const ReactionResult& result);

class LogicReactionInfo : public TimeHolder
{
public:
    LogicReactionInfo() = default;
    explicit LogicReactionInfo(ReactionSource source, ReactionResult result = {});

    std::string toString() const override;    // "Fire,Water = Steam"

    ReactionSource source;
    ReactionResult result;
};

std::string joinNames(const ReactionInfoBase& info);    // "Fire,Water"

/*
 * Puts a reaction into words, with the names of each side joined by commas, and looks up a flag of
 * a result by its name.
 */
#include "game/data/LogicReactionInfo.h"

#include <utility>

bool getMapFlag(const std::string& name, const ReactionResult& result)
{
    const auto flag = result.flags.find(name);
    // A name without an entry counts as not flagged.
    return flag != result.flags.end() && flag->second;
}

LogicReactionInfo::LogicReactionInfo(ReactionSource source, ReactionResult result)
    : source(std::move(source)), result(std::move(result))
{
}

std::string LogicReactionInfo::toString() const
{
    return joinNames(source) + " = " + joinNames(result);
}

std::string joinNames(const ReactionInfoBase& info)
{
    std::string joined;
    for (const std::string& name : info.names)
        joined += (joined.empty() ? "" : ",") + name;
    return joined;
}

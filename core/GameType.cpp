/*
 * Translates game types to names and back through one table, so a new type needs its entry there
 * for both directions.
 */
#include "core/GameType.h"

#include "core/Strings.h"

#include <map>

namespace
{
const std::map<int, std::string> gameTypes = {
    {DebugGame, "DEBUG"}, {FreeGame, "FREE"}, {LiteGame, "LITE"},   {PaidGame, "PAID"},
    {TrialGame, "TRIAL"}, {F2pGame, "F2P"},   {BlitzGame, "BLITZ"}, {FreeBlitzGame, "FREEBLITZ"},
};
}

std::string gameTypeToString(int type)
{
    const auto found = gameTypes.find(type);
    return found == gameTypes.end() ? "" : found->second;
}

int parseGameType(const std::string& name)
{
    // The names in the table are upper case, so "paid" finds PaidGame.
    const std::string wanted = toUpper(name);
    for (const auto& [type, typeName] : gameTypes)
    {
        if (typeName == wanted)
            return type;
    }
    return DebugGame;
}

bool isFreeToPlay(int type)
{
    // Whole values are compared, not bits: FreeBlitzGame is 48, the sum of 16 and 32.
    return type == F2pGame || type == BlitzGame || type == FreeBlitzGame;
}

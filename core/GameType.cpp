#include "core/GameType.h"

#include "core/Strings.h"

#include <map>

namespace
{
const std::map<int, std::string> gameTypes = {
    {0, "DEBUG"}, {1, "FREE"}, {2, "LITE"}, {4, "PAID"}, {8, "TRIAL"}, {16, "F2P"}, {32, "BLITZ"}, {48, "FREEBLITZ"},
};
}

std::string gameTypeToString(int type)
{
    const auto found = gameTypes.find(type);
    return found == gameTypes.end() ? "" : found->second;
}

int parseGameType(const std::string& name)
{
    const std::string wanted = toUpper(name);
    for (const auto& [type, typeName] : gameTypes)
    {
        if (typeName == wanted)
            return type;
    }
    return 0;
}

bool isFreeToPlay(int type)
{
    return type == 16 || type == 32 || type == 48;
}

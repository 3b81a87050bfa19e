/*
 * Merges settings text from the server into the saved config, dropping each line whose key is
 * malformed or belongs to the player. The PIN reset reads the merged values, so it has to follow
 * the merge, and the update event goes out last, when everything is in place.
 */
#include "online/server/ServerConfig.h"

#include "core/Application.h"
#include "core/Config.h"
#include "core/EventDispatcher.h"
#include "core/Strings.h"
#include "core/Utf8.h"
#include "goods/CommodityManager.h"

#include <algorithm>
#include <cctype>

namespace
{
// What the player has earned, bought and logged in to is no setting.
bool isPlayersOwn(const std::string& key)
{
    const char* const starts[] = {"social_net_FaceBook", "social_net_Twitter", "social_net_PushToken",
                                  "initgame_params_", "purchases_"};
    const char* const ends[] = {"_bought", "_purchased"};
    // "purchases_a" is the player's own, "purchases_a_reward" is not; a key that ends in "_bought"
    // is, however it starts.
    return std::ranges::any_of(ends, [&](const char* end) { return key.ends_with(end); }) ||
           (std::ranges::any_of(starts, [&](const char* start) { return key.starts_with(start); }) &&
            !key.ends_with("_reward"));    // for what will be found
}

bool mayServerSet(const std::string& key)
{
    const auto isPlain = [](unsigned char c) { return std::isalnum(c) || c == '_' || c == '.'; };
    return !key.empty() && std::ranges::all_of(key, isPlain) && !isPlayersOwn(key);
}

// For a player who forgot the secret of the children's mode and wrote to us.
void resetPinCode()
{
    // The number works as a counter: with 3 from the server and 2 kept here the PIN is reset and 3
    // is kept, so the same 3 does nothing next time.
    const uint32_t reset = config().getInt("server_pincode_reset");
    if (reset <= config().getInt("local_pincode_reset"))
        return;
    config().setSignedInt("options_pin_code", -1);
    config().setInt("local_pincode_reset", reset);
}
}

void applyServerConfig(const std::string& text)
{
    std::string settings;
    for (const std::string& line : isUtf8(text) ? ofSplitString(text, "\n") : std::vector<std::string>())
    {
        // A line without a space is checked as a key in full, and an empty line is dropped.
        if (mayServerSet(line.substr(0, line.find(' '))))
            settings += line + "\n";
    }
    config().mergeText(settings);
    config().save();
    if (CommodityManager* goods = getCommodities())
        goods->loadConfigBonusPacks();
    resetPinCode();
    sendEvent("event_config_file_update", Application::instance());
}

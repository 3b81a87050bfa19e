/*
 * Takes over the settings file of an older version. convertPendingSettings() turns the text that
 * was set aside into a Config of its own and hands it to the converter of the product, which
 * checks by isOldFile() that it is the right kind, copies the options under their present names
 * and then opens games and adds goods. needsSaveConversion() makes the same check for the game ID
 * of the device, so both always agree on what is old.
 */
#include "game/conversion/SaveConverter.h"

#include "core/Config.h"
#include "core/Device.h"
#include "core/KeyValueMap.h"
#include "game/conversion/OldProgress.h"
#include "game/state/GameFlow.h"
#include "goods/CommodityManager.h"
#include "media/sound/SoundOptions.h"

#include <algorithm>
#include <map>
#include <memory>
#include <vector>

namespace
{
// The name of a setting in the old file and the one it has now.
struct OldKey
{
    std::string old, current;
};

// The settings that tell an old file of each product.
const std::map<std::string, std::vector<std::string>> oldFileKeys = {
    {"Quorvane", {"max_episode", "has_save_princess", "passed_save_princess"}},
    {"Quorvmire", {"max_episode"}},
};

const std::vector<OldKey> sharedOptions = {
    {"sound", "options_sound"},       {"voice", "options_voice"},         {"music", "options_music"},
    {"pin_code", "options_pin_code"}, {"kids_safe", "options_kids_safe"},
};

// Here the goods are plain settings too, where the Quorvane converter goes through addGoods().
const std::vector<OldKey> quorvmireSettings = {
    {"language", "options_language"},
    {"tap", "tap_points"},
    {"hint1", "initgame_params_hint1"},
    {"hint2", "initgame_params_hint2"},
    {"hint3", "initgame_params_hint3"},
    {"money", "initgame_params_mana"},
    {"show_final", "initgame_params_final_buy"},
    {"show_unpaired", "initgame_params_nonpaired_buy"},
    {"luck", "initgame_params_luck_buy"},
    {"no_repeat", "initgame_params_disable_repetitions_buy"},
    {"pentagram", "initgame_params_light_power"},
    {"pentatype", "initgame_params_light_type"},
};

constexpr uint32_t fanMana = 500;

// Old files have no "version", but neither has an empty one, so all the keys of the product must
// be there as well. A product that is not in the table has no old files.
bool isOldFile(const Config& settings, const std::string& product)
{
    const auto keys = oldFileKeys.find(product);
    return keys != oldFileKeys.end() && !settings.has("version") &&
           std::ranges::all_of(keys->second, [&](const std::string& key) { return settings.has(key); });
}

// A key the old file lacks is left out, so the present value stays instead of being replaced by an
// empty one.
void copySettings(Config& config, const Config& old, const std::vector<OldKey>& keys)
{
    for (const OldKey& key : keys)
    {
        if (old.has(key.old))
            config.setString(key.current, old.getString(key.old));
    }
}

// A product without this commodity is passed over in silence.
void addGoods(const std::string& name, uint32_t amount)
{
    if (Commodity* commodity = getCommodities()->getCommodity(name))
        commodity->add(amount, false);
}

void importMiniGames(const SaveConverter& converter)
{
    // True only when the save was taken over just now, so the keys are renamed once and later
    // progress is not touched.
    if (importMiniGameSave("falling_save.txt", converter, "rozevorez"))
    {
        Game& game = *gameFlow()->getGame("rozevorez");
        KeyValueMap userData(game.get("userData"));
        // Adds the new key beside the old one: "curLevel = 4" stays and "level = 4" joins it.
        for (const OldKey& key : {OldKey{"formatVersion", "version"}, {"curLevel", "level"}, {"scores", "score"}})
        {
            if (userData.has(key.old))
                userData.setString(key.current, userData.getString(key.old));
        }
        game.set("userData", userData.toString());
        game.save();
    }
    importMiniGameSave("match_save.txt", converter, "dozovove");
}
}

bool needsSaveConversion(const Config& settings)
{
    return isOldFile(settings, Device::instance()->getGameID());
}

bool convertPendingSettings(Config& config, SaveConverter& converter)
{
    const std::unique_ptr<Config> old = config.createFromPendingText();
    // The pending text is cleared only after a successful conversion. Settings that the converter
    // refuses stay pending.
    if (!old || !converter.convertSettings(config, *old))
        return false;
    config.clearPendingText();
    return true;
}

bool SaveConverterQV16xTo2x::convertSettings(Config& config, const Config& old)
{
    if (!isOldFile(old, "Quorvane"))
        return false;

    copySettings(config, old, sharedOptions);
    // This name has not changed, but the value still has to move from the old Config to the
    // present one.
    copySettings(config, old, {{"tap_points", "tap_points"}});
    // Has to follow the copying, or the sound would go on with the options from before.
    applySoundOptions();
    // Each kind of hint gets half, at least 1: 7 gives 3 of each, 1 gives 1 of each. A negative
    // number also gives 1.
    if (const int hints = old.getSignedInt("extra_hints"); hints != 0)
    {
        for (const char* hint : {"hint1", "hint2"})
            addGoods(hint, std::max(hints / 2, 1));
    }

    // Comes before the element list, which belongs to the package returned here.
    const std::string current = openMainGames(old.getInt("max_episode"), old.getInt("episode"));
    importFoundElements("found_elements_save.txt", current);
    if (old.getBool("has_games"))
        importMiniGames(*this);
    if (old.getBool("has_fan_pass"))
        addGoods("mana", fanMana);
    for (const std::string number : {"1", "2", "3"})
    {
        const std::string quest = "quest_" + number;
        // A quest is unlocked only when its list had elements. The import has already saved the
        // game, so what is changed afterwards needs another save.
        if (importFoundElements("found_elements_save_q" + number + ".txt", quest))
        {
            Game& game = *gameFlow()->unlockGame(quest);
            skipIntroduction(game);
            game.save();
        }
    }
    return true;
}

bool SaveConverterQM14xTo2x::convertSettings(Config& config, const Config& old)
{
    if (!isOldFile(old, "Quorvmire"))
        return false;

    copySettings(config, old, sharedOptions);
    copySettings(config, old, quorvmireSettings);
    applySoundOptions();
    // Added up, so that sessions already counted in this version are kept.
    config.setInt("social_net_session_number",
                  config.getInt("social_net_session_number") + old.getInt("session_count"));

    GameFlow& flow = *gameFlow();
    std::string current = openMainGames(old.getInt("max_episode"), old.getInt("episode"));
    importFoundElements("found_elements_save.txt", current);
    // No current game, as when the old number lies above the highest one: the last package of the
    // main chain stands in. back() needs a chain that is not empty.
    if (current.empty())
        current = flow.packageList.getChain(flow.packageList.mainPackage, true).back();
    if (Game* main = flow.getGame(flow.packageList.mainPackage))
    {
        main->set("initgame_params_episode_name", current);
        main->save();
    }
    // After copySettings(), so that the mana comes on top of the old money: 33 becomes 533.
    if (old.getBool("has_fan_pass"))
        addGoods("mana", fanMana);
    return true;
}

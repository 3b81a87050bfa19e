/*
 * Fills the lowest layer of the settings from a table built into the program, so that keys have
 * values before a file is read and when there is none. The constructor calls setDefaults(); load()
 * then puts data/config.txt over the same layer, while the player's values go into a layer of
 * their own above it. The keys also serve Config::isPlayerFile(), which recognizes a player's file
 * by a key found among the defaults, so removing an entry here can change which files are
 * accepted.
 */
#include "core/Config.h"

namespace
{
// Both members are plain pointers to string literals, which live as long as the program. The table
// therefore needs no code to run at startup and is complete even for a Config that is constructed
// before main(). With std::string members it would have to wait for its turn among the other
// global objects.
struct Setting
{
    // Found by its exact spelling, capitals included, as in "Windowed". It must hold no blank,
    // because a settings text ends the key at the first one: a line "price attempts 80" would set
    // "price" to "attempts 80" and never reach such an entry. A key that begins with "shop_bonus_"
    // and goes on with a number is also listed by getShopBonuses(), even when its value is empty;
    // from this table alone that gives 1, 2, 4, 5 and 6. "disabled_shop_bonus3" begins differently
    // and stays out.
    const char* key;
    // A text whatever the type, since the getter that is called decides how it is read. Flags are
    // "1" and "0": getBool() goes through getInt(), so "true" would read as false, and the "-1" of
    // "options_pin_code" as true. "60 120" is for getIntPair(). An empty value still makes the key
    // known, so has() is true although getString() gives the same "" as for a missing key.
    // Neighbouring literals of a long value are joined with nothing between them, so a blank that
    // is wanted there must be inside one of them.
    const char* value;
};

// What holds until the player, data/config.txt or the game server says otherwise. A key that is missing here reads "",
// 0 or false.
const Setting builtIn[] = {
    // Options of the player
    {"options_sound", "1"},
    {"options_voice", "1"},
    {"options_music", "1"},
    {"options_notifications", "1"},
    {"options_pin_code", "-1"},
    {"ad_user_enabled", "1"},
    {"Windowed", "1"},
    {"showed_intro", "0"},
    {"scroll_moved_mult", "1.0"},
    {"return_to_menu_time", "1800"},    // seconds away from the game
    {"notify_first_run_time", ""},

    // Light
    {"initgame_params_light_power", "80"},
    {"lightpower_max_power", "100"},
    {"initgame_params_light_type", "1"},
    {"lightpower_inc_by_regular_new", "10"},
    {"lightpower_inc_by_regular_old", "0"},
    {"lightpower_inc_by_advanced_new", "5"},
    {"lightpower_inc_by_advanced_old", "0"},
    {"divine_glow_config", R"({"reload_time":10800, "reload_speed_start":150, "reload_speed_end":40, )"
                           R"("reload_time_after_updatable":3600})"},
    {"glow_tutorial_enable", "1"},

    // Goods at the start of the game, earned and bought
    {"initgame_params_mana", "1000"},
    {"initgame_params_hint1", "5"},
    {"initgame_params_hint1_buy", "0"},
    {"initgame_params_hint2", "3"},
    {"initgame_params_hint2_buy", "0"},
    {"initgame_params_hint3", "1"},
    {"initgame_params_hint3_buy", "0"},
    {"initgame_params_nonpaired", "0"},
    {"initgame_params_nonpaired_buy", "0"},
    {"initgame_params_final", "0"},
    {"initgame_params_final_buy", "0"},
    {"initgame_params_disable_repetitions", "0"},
    {"initgame_params_disable_repetitions_buy", "0"},
    {"initgame_params_undo", "10"},
    {"initgame_params_undo_buy", "0"},
    {"initgame_params_ha_fifty_fifty", "3"},
    {"initgame_params_ha_fifty_fifty_buy", "3"},
    {"initgame_params_ha_show_group", "5"},
    {"initgame_params_ha_show_group_buy", "3"},
    {"initgame_params_ha_show_ele", "1"},
    {"initgame_params_ha_show_ele_buy", "3"},
    {"initgame_params_key", "0"},
    {"initgame_params_luck", "0"},
    {"initgame_params_hog_hint", "3"},
    {"initgame_params_hog_hint_buy", "0"},
    {"initgame_params_new_episode_reward", "0"},

    // Mana
    {"price_shop_hint1", "150"},
    {"price_shop_hint2", "500"},
    {"price_shop_hint3", "1000"},
    {"price_shop_dotted", "350"},
    {"price_shop_gray", "350"},
    {"price_shop_no_repeat", "800"},
    {"price_shop_light1", "200"},
    {"price_shop_light2", "300"},
    {"price_shop_light3", "3500"},
    {"price_shop_bonuspack", "600"},
    {"price_shop_luck", "50"},
    {"price_shop_key", "250"},
    {"price_shop_undo", "10"},
    {"price_fifty_fifty", "150"},
    {"price_show_group", "60"},
    {"price_show_ele", "210"},
    {"price_attempts", "100"},
    {"mana_for_open_episode", "100"},
    {"social_net_mana_depleted_threshold", "50"},

    // What the shop sells for money: the product's name in the store and the pack it brings
    {"inapp1", R"({"id":"mana200", "what":"mana200"})"},
    {"inapp2", R"({"id":"mana450", "what":"mana450"})"},
    {"inapp3", R"({"id":"mana1000", "what":"mana1000"})"},
    {"inapp4", R"({"id":"mana3000", "what":"mana3000"})"},
    {"inapp3_x2", R"({"id":"x2_mana1000", "what":"x2_mana1000"})"},
    {"inapp4_x2", R"({"id":"x2_mana3000", "what":"x2_mana3000"})"},
    {"inapp5_x2", R"({"id":"x2_mana10000", "what":"x2_mana10000"})"},
    {"inapp6_x2", R"({"id":"x2_mana30000", "what":"x2_mana30000"})"},
    {"inapp5", R"({"id":"mana10000", "what":"mana10000"})"},
    {"inapp6", R"({"id":"mana30000", "what":"mana30000"})"},
    {"inapp7", R"({"id":"mana_unlimited", "what":"mana_unlimited", "consumable":false})"},
    {"inapp8", R"({"id":"mana_unlimited_sale", "what":"mana_unlimited", "consumable":false})"},
    {"inappStarterKit", R"({"id":"inappStarterKit", "what":"starterKit", "bonus":"starterKitBonus"})"},
    {"inappFortumo", R"({"id":"fortumo", "what":"fortumo"})"},
    {"inappNoAds", R"({"id":"noads", "what":"noads"})"},
    {"inapp3_afterInApp", R"({"id":"bonus_mana1000", "what":"bonus_mana1000_plus"})"},
    {"inapp4_afterInApp", R"({"id":"bonus_mana3000", "what":"bonus_mana3000_plus"})"},
    {"inapp_pentagram", R"({"id":"inapp_pentagram", "what":"inapp_pentagram", "consumable":false})"},
    {"inapp_bonuspack", R"({"id":"inapp_bonuspack", "what":"bonuspack"})"},
    {"inapp_hint3", R"({"id":"inapp_hint3", "what":"inapp_hint3"})"},
    {"inappHint3", R"({"id":"inappHint3", "what":"inappHint3"})"},

    // Offers and timed actions
    {"social_net_starter_kit_timeout", "172800"},
    {"auto_action_enable", "0"},
    {"auto_action_timeout", "7200"},
    {"auto_action_bonus_percent", "20"},
    {"social_net_action_ends_at_time", "1354384263"},
    {"auto_offers_enabled", "0"},
    {"auto_offers_minPrior_enabled", "0"},
    {"inapp_mulx2_bonuses_enabled", "0"},
    {"inapp_divx2_bonuses_enabled", "0"},
    {"auto_shop_discount_bonuses_enabled", "0"},

    // Gifts
    {"bonus_pack_1", R"({"name":"day1_pack1", "day":1, "chance":1, "items":[{"name":"hint1", "amount":2}]})"},
    {"shop_bonus_1", ""},
    {"shop_bonus_2", ""},
    {"disabled_shop_bonus3", ""},
    {"shop_bonus_4", ""},
    {"shop_bonus_5", ""},
    {"shop_bonus_6", ""},
    {"chest_enable", "0"},
    {"chest_shown_time_interval", "86400"},
    {"chest_timer_duration", "300"},
    {"chest_last_time_shown", "0"},
    {"chest_last_timer_started", "0"},
    {"chest_first_time_open", "1"},
    {"chest_first_time_bonus", "mana 100"},
    {"chest_bonuses", "mana 45 20  hint1 25 1   mana 15 30   mana 10 50    hint2 5 1"},
    {"fortune_spin_price", "1000"},
    {"fortune_last_free_spin_time", "0"},
    {"fortune_free_spin_cooldown", "20"},
    {"fortune_jackpot_stars", "0"},
    {"fortune_wheel_slots",    // names repeat on purpose
     R"({"mana":{"quantity":10, "appear_prob":10, "choose_prob":1000}, )"
     R"("mana":{"quantity":100, "appear_prob":10, "choose_prob":100}, )"
     R"("mana":{"quantity":1000, "appear_prob":10, "choose_prob":10}, )"
     R"("mana":{"quantity":10000, "appear_prob":10, "choose_prob":1}, )"
     R"("_CHEST_":{"quantity":1, "appear_prob":1000, "choose_prob":200, "bonus_pack":"action_pack3"}, )"
     R"("dotted":{"quantity":12, "appear_prob":10000, "choose_prob":200000}, )"
     R"("gray":{"quantity":12, "appear_prob":10000, "choose_prob":200000}, )"
     R"("disable_repetitions":{"quantity":1, "appear_prob":1000, "choose_prob":200}, )"
     R"("hint1":{"quantity":5, "appear_prob":10, "choose_prob":500}, )"
     R"("hint2":{"quantity":5, "appear_prob":10, "choose_prob":200}, )"
     R"("hint3":{"quantity":5, "appear_prob":10, "choose_prob":100}, )"
     R"("_JACKPOT_":{"quantity":1, "appear_prob":1000, "choose_prob":100, "mana1":120, "mana2":800, "mana3":4800}, )"
     R"("_SPIN_":{"quantity":1, "appear_prob":10, "choose_prob":100}})"},
    {"message_box_pentagram_config2",
     R"({"button_1_glow":1, "button_2-glow":4, "button_2-mana":200, "button_4_offer":"Supersonic"})"},

    // Advertisements and promotions
    {"ad_hints_config", R"({"hint1": {"enabled":1, "max_quantity":1, "resp_rate":1}, )"
                        R"("hint2": {"enabled":0, "max_quantity":1, "resp_rate":1}, )"
                        R"("hint3": {"enabled":0, "max_quantity":1, "resp_rate":1}})"},
    {"ad_hint_inapp_inactive_interval", "604800"},
    {"last_inapp_time", "0"},
    {"promo_universe_button_timeout", "1209600"},
    {"promo_universe_timeout", "60 120"},
    {"promo_universe_showtime", "30 40"},
    {"social_net_show_self_promo", "0"},
    {"social_net_universe_show_with", "20"},
    {"social_net_show_quorv_universe", "0"},
    {"count_element_to_show_promo_after_reaction", "0"},
    {"count_el_last_show_promo_after_reaction", "0"},

    // Server, social networks, cloud
    {"config_update_time", "3600"},
    {"social_net_config_hidden", "1"},
    {"facebook_login_enable", "1"},
    {"facebook_last_logout", "0"},
    {"social_net_google_plus_login_enable", "1"},
    {"social_net_google_plus_logout_time", "0"},
    {"social_net_messagebox_game_progress_threshold", "6"},
    {"social_net_messagebox_game_progress_next_show", "6"},
    {"social_net_cloud_enabled", "0"},
    {"social_net_cloud_blink", "1"},
    {"config_cloud_save_last_checked", "0"},

    // The daily gift
    {"db_first", "0"},
    {"db_next", "0"},
    {"db_current_day", "0"},
    {"db_last_reaction", "0"},
    {"db_last_element_open", "0"},

    // Missions on the planet
    {"planet_mission_time", "300"},
    {"planet_miss_timer_enable", "0"},
    {"planet_min_depth", "2"},
    {"planet_max_depth", "3"},
    {"last_minicvest_visible", ""},
};
}

// Replaces the defaults of the same keys and leaves other entries alone, so it belongs before
// load(): called afterwards, it would turn a "price_attempts" of 80 from data/config.txt back into
// 100. For the same reason reload() empties the layer, calls this and only then loads. The
// player's values are not touched and nothing counts as changed. As save() writes only the
// player's layer, a number altered in the table reaches the players who have no value of their own
// for it, unless data/config.txt has one.
void Config::setDefaults()
{
    // Both pointers become std::string in this call, so neither may be null. If a key stands in
    // the table twice, the later entry wins without notice.
    for (const auto& [key, value] : builtIn)
        setDefaultString(key, value);
}

#pragma once

#include <string>

// The services outside that the game can speak to: their addresses, ids and keys, a line "key value" each. They stand
// in a file that comes with the game; the variable QUORVANE_SERVICES names another one. Loaded once, before other
// threads start; then read by any.
void loadServices(const std::string& path);
void setServices(const std::string& text);
std::string getService(const std::string& key);          // "" when it isn't given
std::string getServiceSecret(const std::string& key);    // one that stands there enciphered, as Config does it
// Where the player's settings, which the game server may change, are silent. Main thread.
std::string getSettingOrService(const std::string& setting, const std::string& key);

// A service that lacks an address or a key is off, which is in the log: nothing leads to it and no request leaves.
// Addresses begin with "https://", but for tests on this machine.
bool hasGameServer();          // "game_server_address", "game_server_salt"
bool hasPaymentService();      // "payment_address", "payment_page_address", "game_server_address"
bool hasOfferWall();           // "offer_wall_address", "game_server_address"
bool hasFacebookService();     // "facebook_address", "facebook_login_address", "facebook_secret"
bool hasTwitterService();      // "twitter_address", "twitter_key", "twitter_secret"
bool hasPromotionService();    // "promotion_address"
bool hasCloudService();        // "cloud_address"; saves lie there under the player's Facebook id

// Two pages for the browser: who likes the game is led to "review", who doesn't to "support_url".

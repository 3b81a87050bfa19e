#pragma once

#include <string>

// Settings that the game server sends, a line "key value" each. The player's logins and goods are none of its business.
// Then everybody hears "event_config_file_update", also when nothing came.
void applyServerConfig(const std::string& text);

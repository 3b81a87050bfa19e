#pragma once

#include <string>
#include <vector>

// The player's saves in one archive, and back. With text files the settings come along, which stay on their machine
// otherwise.
std::string packSaveFiles(const std::vector<std::string>& names,
                          bool includeText = false);    // "" if one can't be read
bool areSavesWhole(const std::string& archive);
inline const char* const downloadedSaves = "save_downloaded.zip";    // among the saves, until the player wants them
bool unpackSaveFiles(const std::string& archive);                    // all of them or, with the answer false, none
bool finishUnpacking();    // once the game has taken them over; whether it still had to, which the next start asks

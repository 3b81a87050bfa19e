#pragma once

#include <string>

// How the game is sold: 4 is "PAID". "" for an unknown number, 0 for an unknown name.
std::string gameTypeToString(int type);
int parseGameType(const std::string& name);    // in any letter case
bool isFreeToPlay(int type);                   // light is scarce, and what the player needs comes back slowly

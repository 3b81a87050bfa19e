#pragma once

#include <string>

// How the game is sold.
enum GameType
{
    DebugGame = 0,
    FreeGame = 1,
    LiteGame = 2,
    PaidGame = 4,
    TrialGame = 8,
    F2pGame = 16,
    BlitzGame = 32,
    FreeBlitzGame = 48
};

// PaidGame is "PAID". "" for an unknown number, DebugGame for an unknown name.
std::string gameTypeToString(int type);
int parseGameType(const std::string& name);    // in any letter case
bool isFreeToPlay(int type);                   // light is scarce, and what the player needs comes back slowly

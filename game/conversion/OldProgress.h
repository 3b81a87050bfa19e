#pragma once

#include <string>

class Game;
class SaveConverter;

// What the player had reached in an older version, which kept it in the settings and in lists of elements.

// Opens the main games up to the highest one and completes those before the current one, whose package it returns: ""
// when the player was in none.
std::string openMainGames(unsigned highest, unsigned current);
void skipIntroduction(Game& game);
bool completeGame(Game& game);                                                    // false for one that is complete
bool importFoundElements(const std::string& file, const std::string& package);    // false without such elements
bool importMiniGameSave(const std::string& file, const SaveConverter& converter, const std::string& package);    // once

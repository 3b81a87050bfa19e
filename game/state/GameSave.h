#pragma once

#include "game/state/Game.h"

#include <memory>
#include <optional>
#include <string>
#include <tinyxml.h>
#include <vector>

constexpr int currentSaveVersion = 2;

// What the save of a game holds. A copy of the game's state, so that it can be written while the game goes on.
struct GameSave
{
    std::string gameVersion;    // that wrote it
    bool completed = false;
    int saveVersion = 0;
    std::optional<int> episodeVersion;
    std::optional<bool> unlocked, canOpen;
    std::string rememberedElement;
    std::vector<Game::ElementInfo> elements;       // the opened ones
    std::deque<Game::ReactionInfo> reactionLog;    // the latest ones with their times
    std::shared_ptr<const ReactionTable> reactions;
    std::vector<int> madeCounts;                         // of each of these reactions
    std::vector<Game::ReactionInfo> unknownReactions;    // made, too, but not among these
    StringStringProperty properties;
    TiXmlElement actions{"Actions"};    // the state of the episode's conditions
};

std::string gameSaveToText(const GameSave& save);
// Nothing for a text that is no save, or not a whole one.
std::optional<GameSave> readGameSave(const std::string& text, std::shared_ptr<const ReactionTable> reactions);

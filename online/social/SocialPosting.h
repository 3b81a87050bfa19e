#pragma once

#include "game/data/LogicReactionInfo.h"
#include "online/social/SocialHandler.h"

#include <string>

// What the game tells at Facebook by itself, for players who are logged in there.
void postOpenGraphElement(const std::string& element);
void postOpenGraphArtifact(const std::string& artifact);
void postOpenGraphComplete(const std::string& id, const std::string& kind);    // "episode", "quest", "puzzle"
void postOpenGraphAchievement(const std::string& achievement);
void postFacebookScore(int score);

// What the player shares
void shareToNetwork(const std::string& network, const LogicReactionInfo& reaction);
SocialRequest buildReactionShare(const std::string& network, const LogicReactionInfo& reaction);
std::string shareImageUrl(const std::string& path);    // of a picture that the networks fetch for a post
std::string elementShareImageUrl(const std::string& element);

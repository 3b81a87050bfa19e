#pragma once

#include "minigames/MatchElements.h"

#include <string>
#include <vector>

class IMTGame;

// An element that the player is to make for extra points: two reactions away from what is found.
class TargetElement
{
public:
    explicit TargetElement(IMTGame& game) : game(game) {}
    void choose(const std::vector<std::string>& known, const std::vector<RozevOrezReaction>& reactions);
    void show();

    std::string name;    // "": none
    int depth = 2;       // reactions

private:
    IMTGame& game;
};

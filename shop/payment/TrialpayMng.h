#pragma once

#include <string>

// Asks the game server whether the player has earned mana on the offer wall.
class TrialpayMng
{
public:
    void grantMana(int amount);
};

#include "minigames/RegisterMinigames.h"

void registerMinigameTypes()
{
    registerDirectMatch();
    registerFalling();
}

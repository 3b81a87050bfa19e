#include "minigames/RegisterMinigames.h"

void registerFalling()
{
}

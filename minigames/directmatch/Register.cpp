#include "minigames/RegisterMinigames.h"

void registerDirectMatch()
{
}

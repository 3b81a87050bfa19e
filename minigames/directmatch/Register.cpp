/*
 * Registers Dozovove with the factory under the name used to request it.
 */
#include "core/Factory.h"
#include "minigames/RegisterMinigames.h"
#include "minigames/directmatch/Dozovove.h"

void registerDirectMatch()
{
    registerFactory<Dozovove>("Dozovove");
}

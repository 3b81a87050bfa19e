#include "planet/RegisterPlanet.h"

void registerPlanetTypes()
{
}

#include "app/setup/Areas.h"

void setUpPlanet(GameApplication&) {}

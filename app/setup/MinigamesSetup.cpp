#include "app/setup/Areas.h"

void setUpMinigames(GameApplication&) {}

#include "app/GameApplication.h"
#include "app/setup/Areas.h"

void setUpHog(GameApplication&) {}

#include "app/setup/Areas.h"

void setUpHog(GameApplication&) {}

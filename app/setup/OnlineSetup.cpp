#include "app/setup/Areas.h"

void setUpOnline(GameApplication&) {}

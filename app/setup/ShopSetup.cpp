#include "app/setup/Areas.h"

void setUpShop(GameApplication&) {}

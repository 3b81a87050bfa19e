#pragma once

#include <string>

// The screen on which the player could get mana for nothing right now; "" when there is none, or it is shown already.
std::string findFreeManaScreen();

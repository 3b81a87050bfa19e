#pragma once

#include <functional>
#include <string>

// Shows a login page in a window of its own, and the game's window again when that has closed. `done` hears on the main
// thread what stands behind the marker ("access_token=") in the address that the page leads to; "" when the player
// closes the window before, or when there is no program to show it with.
void openLoginWindow(const std::string& title, const std::string& page, const std::string& marker,
                     std::function<void(const std::string& found)> done);

#pragma once

#include <string>

std::string buildPostTypeLink();    // the game's page, with what kind of game the post comes from; "" without one

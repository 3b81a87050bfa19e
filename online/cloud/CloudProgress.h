#pragma once

#include "game/state/GameFlow.h"

// What a save holds, for the player to compare.
using CloudProgress = GameFlow::MainGameProgress;
constexpr CloudProgress noCloudLogin = {-1, -1, -1};
constexpr CloudProgress noCloudSave = {0, 0, 0};

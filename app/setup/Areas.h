#pragma once

class GameApplication;

// What each area of the game adds to the start: steps that make its managers, commands for its buttons, and what moves
// in each frame. One file each.
void setUpShop(GameApplication& application);
void setUpPurchases(GameApplication& application);    // for money
void setUpOnline(GameApplication& application);
void setUpStories(GameApplication& application);

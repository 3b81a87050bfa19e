#pragma once

class Game;
class Widget;

// The counters at the top of a screen: the PaneController "status_bar", with a pane for each type of game. Shows that
// of the game, or no bar when the game's property "showStatusBar" is 0.
void switchStatusBar(Widget& screen, const Game* game);

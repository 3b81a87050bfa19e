#pragma once

#include "progression/hints/HintDialog.h"

class Game;
class GroupRequests;
class Widget;
struct LogicReactionInfo;

// The hints of the upright playfield: a popup to choose from, and what comes of the choice.
class PortraitHints
{
public:
    PortraitHints(Widget& screen, GroupRequests& requests) : screen(screen), requests(requests) {}

    void toggle();
    void hide() { popup.hide(); }
    bool isShown() const { return popup.isShown(); }
    void use(int kind);    // 1 tells of an element, 2 opens two groups, 3 combines two elements

private:
    bool show(const Game& game, const LogicReactionInfo& reaction, int kind);

    Widget& screen;
    GroupRequests& requests;
    HintDialog popup;
};

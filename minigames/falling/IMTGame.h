#pragma once

#include "minigames/MatchElements.h"

class HudElements;
class Widget;

// What the parts of a falling game see of it.
class IMTGame
{
public:
    virtual ~IMTGame() = default;
    virtual HudElements& getHud() = 0;    // drawn above the field
    virtual MatchElements& getElements() = 0;
    virtual Widget* getWidget() = 0;
    virtual RozevOrezElement* findElement(const std::string& name) = 0;    // null for an unknown name
    virtual void makeInPackage(const RozevOrezReaction& reaction) = 0;     // so that its finds count there, too
    virtual void showScore() = 0;
    virtual void showFoundCount() = 0;
};

#pragma once

#include "minigames/MatchElements.h"

class Widget;

// What the parts of a falling game see of it.
class IMTGame
{
public:
    virtual ~IMTGame() = default;
    virtual Widget* getWidget() = 0;                                       // the sender of its events
    virtual RozevOrezElement* findElement(const std::string& name) = 0;    // null for an unknown name
    virtual void makeInPackage(const RozevOrezReaction& reaction) = 0;     // so that its finds count there, too
    virtual void sendScoreEvent(bool playAnimation) = 0;
    virtual void sendOpenElementEvent(bool playAnimation) = 0;    // how much is found
};

#pragma once

#include "ui/Layout.h"

// What the player sees while the game is being set up: "data/splash.xml".
class WinSplash : public Layout
{
public:
    WinSplash();    // begins to load its pictures
    void willAppear() override;
    void setProgress(float share);

private:
    Widget* bar = nullptr;    // its child "progress"
};

#pragma once

struct _XDisplay;

// The window's own button. freeglut would destroy the window at once, so the press is taken from the connection before
// freeglut sees it.
class CloseButton
{
public:
    explicit CloseButton(_XDisplay* display);
    bool takePress();    // whether there was one since the last call
};

#pragma once

#include "core/Geometry.h"

#include <string>
#include <vector>

class Widget;

// What the player sees and can press: a button, an element, a thing to find.
struct ScreenItem
{
    std::string path;    // "/left/elements/Fire"
    ofPoint place;
    Widget* widget = nullptr;
};
std::vector<ScreenItem> findItems(Widget& inputTarget);

// By parts of its path, the last one at the end: "left Fire"
bool isNamed(const std::string& path, const std::string& item);

// For tests that play the game and for whoever reads its log: what the player sees and can press, written at verbose
// level whenever the screen has come to rest after a movement or an input:
// "screen INPUTS NAME<tab>path/of/the/widget X Y<tab>..." with places in window pixels
class ScreenReport
{
public:
    void countInput() { ++inputs; }    // a release of the pointer or a key
    void update(double elapsedMs, const std::string& screen, Widget* inputTarget);    // null while screens change

private:
    int inputs = 0;
    std::string seen;       // in the last frame
    std::string written;    // in the log
    double restMs = 0;
    int restFrames = 0;
};

#pragma once

#include "ui/widgets/JButton.h"

#include <memory>

// Covers the current screen while something takes long. The application holds the one that is shown.
class WaitScreen
{
public:
    virtual ~WaitScreen() = default;
    virtual void show() = 0;
    virtual void hide() = 0;
};

WaitScreen* getWaitScreen();                                // null: none
void setWaitScreen(std::unique_ptr<WaitScreen> screen);     // to be shown later
void showWaitScreen(std::unique_ptr<WaitScreen> screen);    // in place of the one shown before
void hideWaitScreen();                                      // and deletes it; nothing when none is shown

// A darkened screen that takes all presses, with a spinner. Nothing on devices with a wait indicator of their own.
class ShadeWaitScreen : public WaitScreen
{
public:
    void show() override;
    void hide() override;

private:
    HeldImage overlayImage;
    JButton overlay;
    JImage spinner;
};

using ChangeLangWaitScreen = ShadeWaitScreen;    // while the texts of another language load
using CloudSaveWaitScreen = ShadeWaitScreen;     // while a saved game travels

#pragma once

#include "app/ScreenShape.h"
#include "core/Device.h"
#include "framework/AppGlutWindow.h"

#include <cstdint>
#include <memory>
#include <string>

class GameApplication;
class SoundFactory;
class WinSplash;

// Between the window and the game: owns the game and its device, and hands on what the window reports.
class SteamApp : public FrameworkApp
{
public:
    SteamApp();
    ~SteamApp() override;
    // All that can be done without a window: the splash's pictures load while the window opens. False when the game
    // can't run, which is in the log.
    bool prepare(const std::string& dataRoot, WindowSize window);

    void setup() override;
    void update() override;
    void draw() override;
    void exit() override;

    void mousePressed(int x, int y, int button) override;
    void mouseDragged(int x, int y, int button) override;
    void mouseReleased(int x, int y, int button) override;
    void mouseMoved(int x, int y) override;
    void mouseScrolled(int x, int y) override;
    void keyPressed(int key) override;
    void keyReleased(int key) override;
    void windowResized(int width, int height) override;
    void focusChanged(bool focused) override;
    void closePressed() override;

protected:
    virtual std::unique_ptr<Device> createDevice(const std::string& dataRoot) = 0;    // null: the game can't run
    virtual void startServices() {}

    std::unique_ptr<Device> device;
    std::unique_ptr<GameApplication> application;

private:
    std::unique_ptr<SoundFactory> soundFactory;
    std::unique_ptr<WinSplash> splash;    // while the game is being set up
    bool splashSeen = false;
    int64_t startTime = 0;    // 0 once the first screen has been seen
    int64_t lastUpdate = 0;
    bool altHeld = false;
    bool hasFocus = true;
};

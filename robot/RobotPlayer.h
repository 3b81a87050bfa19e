#pragma once

#include "robot/RunningGame.h"

#include <vector>

// Plays the game with mouse and keyboard.
class RobotPlayer : public RunningGame
{
public:
    using RunningGame::RunningGame;

    void coverScreen() { screen.cover(); }    // with a window of another program
    void press(const std::string& key);       // "Escape", "alt+Return", "a"

    // These wait until the screen has come to rest after all that the robot has done, and give up with an exception.
    // Buttons and elements are named by parts of their path, the last one at the end: "left Fire".
    std::string getScreen();
    bool sees(const std::string& item);
    void lookForScreen(const std::string& name);
    void lookFor(const std::string& item);
    std::vector<std::string> getItemsIn(const std::string& parent);    // paths below a widget of that name
    void click(const std::string& item);
    void click(int x, int y);
    void drag(const std::string& item, const std::string& onto);
    void scroll(int clicks);    // the wheel, upward; where the pointer is

    uint32_t getColor(int x, int y) const { return screen.getColor(x, y); }    // of the screen, 0xRRGGBB
    bool saveScreenshot(const std::string& path) const { return screen.save(path); }

private:
    struct Place
    {
        int x = 0, y = 0;
    };
    std::optional<Place> find(const std::string& item) const;
    Place waitForPlace(const std::string& item);
    std::vector<std::string> look() const;    // the screen and its items; nothing while it moves
    void waitFor(const std::string& what, const std::function<bool()>& isThere);

    Place lastClick;
};

#pragma once

#include <Poco/Process.h>
#include <cstdint>
#include <optional>
#include <string>

struct _XDisplay;

// A screen that nobody sees, with a mouse and a keyboard.
class RobotScreen
{
public:
    RobotScreen(int width, int height, bool hasOpenGl);
    ~RobotScreen();
    RobotScreen(const RobotScreen&) = delete;
    RobotScreen& operator=(const RobotScreen&) = delete;

    const std::string& getName() const { return name; }        // as in DISPLAY
    void control(const Poco::Process::Args& actions) const;    // those of xdotool
    void cover();                                              // with a window of another program
    uint32_t getColor(int x, int y) const;                     // 0xRRGGBB
    bool save(const std::string& path) const;                  // as a picture

private:
    void close();

    std::string name;
    std::optional<Poco::ProcessHandle> server;
    _XDisplay* display = nullptr;
};

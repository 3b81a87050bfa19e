#pragma once

#include <chrono>
#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

// Starts the game on a screen of its own, without earlier saves, and plays it with mouse and keyboard.
class RobotPlayer
{
public:
    using Seconds = std::chrono::duration<double>;

    explicit RobotPlayer(int screenWidth = 1366, int screenHeight = 768, bool hasOpenGl = true);
    ~RobotPlayer();    // ends the game if it still runs
    RobotPlayer(const RobotPlayer&) = delete;

    static constexpr Seconds patience{120};    // a machine that builds something besides takes its time
    bool waitUntil(const std::function<bool()>& condition, Seconds limit = patience) const;
    bool waitForFirstScreen() const;
    void startAgain();                                                // the game that has ended, with what it saved
    std::optional<int> waitForEnd(Seconds limit = patience) const;    // the exit code; the log tells of a crash
    void end(int signal);                                   // SIGTERM as the system does it, SIGKILL as a crash
    void fillDisk(bool full);                               // the game can't write any more
    std::string readSave(const std::string& path) const;    // "Ann/config.txt", as it lies on the disk
    void writeSave(const std::string& path, const std::string& text) const;    // for the next start
    std::string getLog() const;                                                // what the game wrote so far
    std::string getHome() const;                                               // where it keeps everything

    void coverScreen();                    // with a window of another program
    void press(const std::string& key);    // "Escape", "alt+Return", "a"

    // These wait until the screen has come to rest after all that the robot has done, and give up with an exception.
    // Buttons and elements are named by parts of their path, the last one at the end: "left Fire".
    std::string getScreen() const;
    bool sees(const std::string& item) const;
    void lookForScreen(const std::string& name) const;
    void lookFor(const std::string& item) const;
    std::vector<std::string> getItemsIn(const std::string& parent) const;    // paths below a widget of that name
    void click(const std::string& item);
    void click(int x, int y);
    void drag(const std::string& item, const std::string& onto);
    void scroll(int clicks);    // the wheel, upward; where the pointer is

    uint32_t getColor(int x, int y) const;    // of the screen, 0xRRGGBB
    bool saveScreenshot(const std::string& path) const;

    Seconds getAge() const;        // since the game was started
    long getMemory() const;        // kilobytes
    long getPeakMemory() const;    // since the start, or since it was forgotten
    void forgetPeakMemory();
    Seconds getWork() const;    // of all processor cores together

private:
    struct Run;
    struct Place
    {
        int x = 0, y = 0;
    };
    std::optional<Place> find(const std::string& item) const;
    Place waitForPlace(const std::string& item) const;
    std::vector<std::string> look() const;    // the screen and its items; nothing while it moves
    void waitFor(const std::string& what, const std::function<bool()>& isThere) const;

    std::unique_ptr<Run> run;
};

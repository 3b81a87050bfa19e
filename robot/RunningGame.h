#pragma once

#include "core/TestFolder.h"
#include "robot/RobotScreen.h"

#include <Poco/Pipe.h>
#include <chrono>
#include <functional>
#include <mutex>
#include <thread>

// Starts the game on a screen of its own, without earlier saves.
class RunningGame
{
public:
    using Seconds = std::chrono::duration<double>;

    explicit RunningGame(int screenWidth = 1366, int screenHeight = 768, bool hasOpenGl = true);
    ~RunningGame();    // ends the game if it still runs
    RunningGame(const RunningGame&) = delete;
    RunningGame& operator=(const RunningGame&) = delete;

    static constexpr Seconds patience{120};    // a machine that builds something besides takes its time
    static bool waitUntil(const std::function<bool()>& condition, Seconds limit = patience);
    bool waitForFirstScreen();
    void startAgain();                                          // the game that has ended, with what it saved
    std::optional<int> waitForEnd(Seconds limit = patience);    // the exit code; the log tells of a crash
    void end(int signal);                                       // SIGTERM as the system does it, SIGKILL as a crash
    void fillDisk(bool full);                                   // the game can't write any more
    std::string readSave(const std::string& path) const;        // "Ann/config.txt", as it lies on the disk
    void writeSave(const std::string& path, const std::string& text) const;    // for the next start
    std::string getLog() const;                                                // what the game wrote so far
    const std::string& getHome() const { return home.path(); }                 // where it keeps everything

    Seconds getAge() const;        // since the game was started
    long getMemory() const;        // kilobytes
    long getPeakMemory() const;    // since the start, or since it was forgotten
    void forgetPeakMemory();
    Seconds getWork() const;    // of all processor cores together

protected:
    bool hasEnded();
    std::string getSight() const;           // the latest report of what is on the screen
    std::string describeThreads() const;    // what each one is doing

    RobotScreen screen;
    int inputs = 0;    // what the robot has done since the start of the game

private:
    void start();
    void readMessages();
    long readStatus(const std::string& entry) const;
    std::string describeCrash() const;    // "" when there was none

    TestFolder home;
    std::optional<Poco::ProcessHandle> game;
    std::chrono::steady_clock::time_point startTime;
    std::optional<int> exitCode;

    Poco::Pipe messages;
    std::thread reader;
    mutable std::mutex lock;    // for what it reads:
    std::string log, sight;
};

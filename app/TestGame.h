#pragma once

#include "app/GameApplication.h"
#include "app/RegisterTypes.h"
#include "core/MainThread.h"
#include "core/SaveQueue.h"
#include "core/TestFolder.h"
#include "game/profiles/ProfileList.h"
#include "platform/WinDevice32.h"

#include <cstdlib>
#include <filesystem>
#include <functional>
#include <memory>
#include <optional>
#include <string>

// For tests: a wide, a narrow and an upright window. Each has screens of its own.
inline constexpr WindowSize windowShapes[] = {{1366, 768}, {1024, 768}, {768, 1024}};

// For tests and benchmarks: the whole game without its window, on a disk of its own. Ada plays it.
class TestGame
{
public:
    explicit TestGame(const std::string& dataRoot, WindowSize window = {1366, 768}, bool screensWait = false)
        : dataRoot(std::filesystem::absolute(dataRoot)), window(window), screensWait(screensWait)
    {
        setenv("HOME", home.path().c_str(), 1);
        unsetenv("XDG_DATA_HOME");
        registerTypes();
        start();
    }
    ~TestGame() { stop(); }

    // The next day; before it, `change` may do something to the disk.
    void startAgain(const std::function<void(const std::string& saveFolder)>& change = nullptr)
    {
        stop();
        if (change)
            change(saveFolder);
        start();
    }
    void frame(double elapsedMs = 1000.0 / 60)
    {
        runMainThreadTasks();
        run->game.update(elapsedMs);
    }
    void play(double seconds)
    {
        for (double passed = 0; passed < seconds; passed += 1.0 / 60)
            frame();
    }

    GameApplication& operator*() { return run->game; }
    GameApplication* operator->() { return &run->game; }

    std::string visitedPage;    // the latest in the browser, which there is none of

private:
    struct TestDevice : WinDevice32
    {
        TestDevice(const std::string& dataRoot, std::string& visitedPage)
            : WinDevice32(dataRoot), visitedPage(visitedPage)
        {
        }
        void openURL(const std::string& url) override { visitedPage = url; }
        std::string& visitedPage;
    };
    struct Run
    {
        Run(const std::string& dataRoot, std::string& visitedPage) : game(dataRoot), device(dataRoot, visitedPage) {}
        GameApplication game;
        TestDevice device;
    };

    void start()
    {
        run.emplace(dataRoot, visitedPage);
        run->device.claimSaves();
        run->game.setSaveFolder(run->device.getSaveRoot());
        run->game.setupStage1(window);
        run->game.managers->imageLoader.screensWait = screensWait;
        run->game.setupStage2();
        while (!run->game.runSetup(0))
            ;
        if (getProfiles()->add("Ada"))
            getProfiles()->setActive("Ada");    // or the menu asks who is playing
        do
            play(0.5);
        while (run->game.getCurrentLayoutName().empty());
    }
    void stop()
    {
        run->game.stop();
        saveFolder = run->game.getSaveFolder();
        run.reset();
    }

    const std::string dataRoot;
    const WindowSize window;
    const bool screensWait;    // for their pictures, as a player's do
    const TestFolder home;
    std::string saveFolder;
    std::optional<Run> run;
};

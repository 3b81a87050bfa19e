/*
 * An application that stands still unless a test moves it: time, pointer, layout and start-up
 * state are plain fields that the test sets and the overrides hand back. Requests such as
 * changeLayout, handleCommand and quit only leave a record to check afterwards. Set-up steps run
 * inside addSetupStep, so managers are ready as soon as they have registered.
 */
#pragma once

#include "core/Application.h"
#include "core/Config.h"
#include "core/FakeDevice.h"
#include "core/Paths.h"
#include "core/SchedulerTime.h"

#include <string>
#include <utility>
#include <vector>

// An application for tests, with a device and settings of its own. It runs set-up steps at once and remembers what it
// was asked to show. Tests derive from it to add the managers they need.
class FakeApplication : public Application
{
public:
    // Declared before the other fields, so it is destroyed after them and outlives the settings
    // and the scheduler.
    FakeDevice device;
    Config config;
    SchedulerTime scheduler;

    std::string dataFolder = "data";
    std::string saveFolder = "save";
    // Both currentTime and drawTime return this, so time passes only when a test changes it.
    int64_t now = 1'700'000'000;
    std::string currentLayout;
    ofPoint pointer;
    bool startUpComplete = true;
    bool hasQuit = false;
    std::vector<std::pair<std::string, std::string>> layoutChanges;    // layout, transition
    std::vector<std::pair<std::string, std::vector<std::string>>> commands;
    std::map<uint32_t, std::function<void()>> codeActions;

    std::string getDataPath(const std::string& path) const override { return joinPath(dataFolder, path); }
    std::string getAspectPath(const std::string& path) const override
    {
        return joinPath(dataFolder + "/aspect/4x3", path);
    }
    // The size argument plays no part: pictures come from the one 1024x768 folder.
    std::string getImagePath(const std::string& path, int) const override
    {
        return joinPath(dataFolder + "/aspect/4x3/resolution/1024x768", path);
    }
    std::string getSavePath(const std::string& path) const override { return joinPath(saveFolder, path); }
    std::string getSaveFolder() const override { return saveFolder; }
    void setSaveFolder(const std::string& folder) override { saveFolder = folder; }

    int64_t currentTime() const override { return now; }
    int64_t drawTime() const override { return now; }
    std::string getCurrentLayoutName() const override { return currentLayout; }
    ofPoint getPointerPosition() const override { return pointer; }
    bool isStartUpComplete() const override { return startUpComplete; }
    int getLaunchReason() const override { return 0; }
    void quit() override { hasQuit = true; }

    void changeLayout(const std::string& layout, const std::string& transition = "") override
    {
        // Only noted: currentLayout keeps its value until the test sets it.
        layoutChanges.emplace_back(layout, transition);
    }
    bool handleCommand(const std::string& name, const std::vector<std::string>& parameters) override
    {
        commands.emplace_back(name, parameters);
        // Every command counts as handled, even one with an unknown name.
        return true;
    }
    void confirmExitGame() override {}
    void openWikipedia(const std::string&) override {}
    void queueFirstShowPlanet(const std::string&) override {}
    void queueLanguageChange(bool) override {}

    // Steps run in the order of the calls, so one must not need what a later step sets up.
    void addSetupStep(std::function<void()> step) override { step(); }
    void reload() override {}
    void runSaveConversion(bool) override {}
    void addCodeAction(uint32_t code, std::function<void()> action) override
    {
        // The first action for a code stays; a second one for the same code is dropped. Since
        // runCodeAction does nothing, a test calls the action from the map.
        codeActions.try_emplace(code, std::move(action));
    }
    void runCodeAction(int, int) override {}

    Config* getConfig() override { return &config; }
    SchedulerTime* getScheduler() override { return &scheduler; }
};

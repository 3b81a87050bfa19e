#pragma once

#include "core/EventDispatcher.h"
#include "core/Geometry.h"
#include "core/Published.h"
#include "core/StringStringProperty.h"

#include <cstdint>
#include <functional>
#include <string>
#include <vector>

class Config;
class SchedulerTime;

// What the rest of the game sees of the one application object; what it shows stands in ui/Screens.h. Each change here
// builds half the game anew, so what it offers has a function of the same name beside the class in question, or in
// core/Paths.h, core/Clock.h and ui/Screens.h.
class Application : public StringStringProperty
{
public:
    static Application* instance() { return Published<Application>::get(); }

    // Full paths, for any thread. "{loc}" becomes the current language's code.
    virtual std::string getDataPath(const std::string& path) const = 0;
    virtual std::string getAspectPath(const std::string& path) const = 0;    // of the files for this window shape
    virtual std::string getImagePath(const std::string& path, int resolutionIndex = 0) const = 0;
    virtual std::string getSavePath(const std::string& path) const = 0;    // of the active player
    virtual std::string getSaveFolder() const = 0;                         // without a trailing "/"
    virtual void setSaveFolder(const std::string& folder) = 0;

    // State
    virtual int64_t currentTime() const = 0;    // seconds since 1970, the same all through an update
    virtual int64_t drawTime() const = 0;       // and all through a drawing
    virtual std::string getCurrentLayoutName() const = 0;
    virtual ofPoint getPointerPosition() const = 0;    // design units
    virtual bool isStartUpComplete() const = 0;
    virtual int getLaunchReason() const = 0;    // 1 push notification, 2 reminder, else 0
    virtual void quit() = 0;

    // Screens. The layout "back" is the one before.
    virtual void changeLayout(const std::string& layout, const std::string& transition = "") = 0;
    virtual bool handleCommand(const std::string& name, const std::vector<std::string>& parameters) = 0;
    virtual void confirmExitGame() = 0;
    virtual void openWikipedia(const std::string& id) = 0;
    virtual void queueFirstShowPlanet(const std::string& package) = 0;
    virtual void queueLanguageChange(bool showWaitScreen) = 0;

    // Set-up, reload
    virtual void addSetupStep(std::function<void()> step) = 0;
    virtual void reload() = 0;
    virtual void runSaveConversion(bool afterDownload) = 0;

    // Service codes: two numbers of up to four digits, typed into a box.
    virtual void addCodeAction(uint32_t code, std::function<void()> action) = 0;    // a taken code keeps its action
    virtual void runCodeAction(int first, int second) = 0;
    static uint32_t packCode(int digits);    // a byte for each digit, digit + 1: units on top, then 10^3, 10^2, 10^1

    // What it owns or publishes; null until made
    virtual Config* getConfig() { return nullptr; }
    virtual SchedulerTime* getScheduler() { return nullptr; }

private:
    EventDispatcher events;
    Published<Application> published{this};
};

/*
 * Gives each test a device on a fresh folder, with shipped files and saves apart, and reads the
 * save back through the queue as the game does.
 */
#pragma once

#include "core/FakeApplication.h"
#include "core/SaveQueue.h"
#include "core/TestFolder.h"
#include "platform/SteamDevice.h"

#include <cstdlib>
#include <filesystem>
#include <gtest/gtest.h>
#include <optional>
#include <string>

namespace fs = std::filesystem;

// A real device whose saves lie in a folder of their own.
struct SteamDeviceTest : testing::Test
{
    SteamDeviceTest()
    {
        fs::create_directories(folder + "/data/data");
        // Has to come before the device, whose constructor looks up the data home.
        setenv("XDG_DATA_HOME", folder.c_str(), 1);
        device.emplace(folder + "/data");
        application.setSaveFolder(device->getSaveRoot());
        save = application.getSavePath("game.xml");
    }
    ~SteamDeviceTest() override { unsetenv("XDG_DATA_HOME"); }

    // As the next start of the game finds it.
    std::string readAnew()
    {
        // emplace destroys the old device first, which finishes its queued work and releases its
        // claim.
        device.emplace(folder + "/data");
        device->claimSaves();
        return read();
    }
    std::string read()
    {
        std::string text;
        return device->saves->read(save, text) ? text : "no save";
    }

    const TestFolder ownFolder;
    const std::string& folder = ownFolder.path();
    FakeApplication application;
    std::optional<SteamDevice> device;
    std::string save;
};

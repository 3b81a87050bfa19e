#pragma once

#include "game/RegisterGame.h"
#include "game/state/GameFlow.h"
#include "goods/GoodsFixture.h"
#include "platform/SaveFile.h"
#include "ui/text/SimpleMessageQueue.h"

#include <map>
#include <optional>
#include <string>

// A game whose content is written in the test. Files are named from the data folder.
class GameFixture : public GoodsFixture
{
public:
    GameFixture()
    {
        registerGameTypes();
        load();
    }
    ~GameFixture() override { flow.reset(); }

    void write(const std::string& file, const std::string& text) { device.files[getDataPath("data/" + file)] = text; }

    // An episode of its own for each package: "a" lies in a.xml, a_elements.xml and a_reactions.csv.
    void writeEpisode(const std::string& package, const std::string& content, const std::string& elements,
                      const std::string& reactions)
    {
        write(package + ".xml", "<Episode><Save>" + package + "_save.xml</Save><Elements>" + package +
                                    "_elements.xml</Elements><Reactions type=\"csv\">" + package +
                                    "_reactions.csv</Reactions>" + content + "</Episode>");
        write(package + "_elements.xml", "<Elements>" + elements + "</Elements>");
        write(package + "_reactions.csv", reactions);
    }

    GameFlow& start()
    {
        flow.emplace();
        flow->init();
        return *flow;
    }

    std::optional<GameFlow> flow;
    SimpleMessageQueue messageQueue;
};

// Reads the game's own files, and keeps the saves in memory.
struct ContentDevice : FakeDevice
{
    bool readFile(const std::string& path, std::string& text) override { return readWholeFile(path, text); }
    SaveState readSave(const std::string& path, std::string& text) override
    {
        return FakeDevice::readFile(path, text) ? SaveState::Sound : SaveState::Missing;
    }
};

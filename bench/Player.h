#pragma once

#include "app/GameApplication.h"
#include "app/RegisterTypes.h"
#include "core/MainThread.h"
#include "framework/Graphics.h"
#include "game/profiles/ProfileList.h"
#include "media/sound/SoundFactory.h"
#include "platform/WinDevice32.h"
#include "playfield/landscape/BaseGroupLandscapeGameWidget.h"
#include "ui/Layout.h"

#include <algorithm>
#include <chrono>
#include <cstdio>
#include <cstdlib>
#include <memory>
#include <string>
#include <thread>

using Clock = std::chrono::steady_clock;
using Milliseconds = std::chrono::duration<double, std::milli>;

constexpr Milliseconds frameTime(1000.0 / 60);

// Plays the whole game without its window, so that the graphics card and its driver are left out. Saves go to the home
// folder.
class Player
{
public:
    explicit Player(const std::string& dataRoot) : game(dataRoot), device(dataRoot)
    {
        registerTypes();
        Application::setInstance(&game);
        Device::setInstance(&device);
        SoundFactory::setInstance(sounds.get());
        game.setSaveFolder(device.getSaveRoot());
        game.setupStage1({1366, 768});
        game.setupStage2();
        while (!game.runSetup(0))
            ;
        game.managers->profiles->add("Ada");
        game.managers->profiles->setActive("Ada");    // or the menu asks who is playing
        play(0.5);
    }

    void frame()
    {
        runMainThreadTasks();
        game.update(frameTime.count());
        beginFrame(1366, 768);
        game.draw();
        endFrame();
    }

    // As fast as on a screen, so that what loads beside the game has its time. The longest frame.
    Milliseconds play(double seconds)
    {
        Milliseconds longest(0);
        for (double passed = 0; passed < seconds; passed += frameTime.count() / 1000)
        {
            const auto start = Clock::now();
            frame();
            const Milliseconds taken = Clock::now() - start;
            longest = std::max(longest, taken);
            std::this_thread::sleep_for(frameTime - taken);
        }
        return longest;
    }

    Widget& find(const std::string& name, int side = -1)
    {
        Widget* where = game.getCurrentLayout();
        if (side >= 0)
            where = where->findChildOf<BaseGroupLandscapeGameWidget>("game")->getPane(side);
        Widget* found = where->findChild(name, true);
        if (!found)
            std::exit((std::printf("there is no %s\n", name.c_str()), 1));
        return *found;
    }
    static ofPoint centreOf(const Widget& widget)
    {
        return widget.getGlobalTransform().transformPoint(widget.getBounds().getCenter());
    }
    void click(const Widget& widget)
    {
        game.touchDown(centreOf(widget));
        play(0.08);
        game.touchUp(centreOf(widget));
    }

    GameApplication game;
    WinDevice32 device;
    std::unique_ptr<SoundFactory> sounds = createSoundFactory();
};

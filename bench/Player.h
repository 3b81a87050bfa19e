#pragma once

#include "app/TestGame.h"
#include "framework/FreeMemory.h"
#include "framework/Graphics.h"
#include "media/sound/OpenAlSound.h"
#include "playfield/landscape/BaseGroupLandscapeGameWidget.h"
#include "ui/Layout.h"

#include <algorithm>
#include <chrono>
#include <cstdio>
#include <cstdlib>
#include <fstream>
#include <memory>
#include <string>
#include <thread>

using Clock = std::chrono::steady_clock;
using Milliseconds = std::chrono::duration<double, std::milli>;

constexpr Milliseconds frameTime(1000.0 / 60);

// Plays the whole game without its window, so that the graphics card and its driver are left out.
class Player
{
public:
    explicit Player(const std::string& dataRoot) : whole(dataRoot, {1366, 768}, true) {}

    void frame()
    {
        whole.frame(frameTime.count());
        surroundings.sounds->update();
        beginFrame(1366, 768);
        game.draw();
        endFrame();
        giveBackFreeMemory();
    }

    // How long this thread had to wait for a processor, which is the fault of a busy machine.
    static Milliseconds getDelay()
    {
        double worked = 0, waited = 0;    // nanoseconds
        std::ifstream("/proc/thread-self/schedstat") >> worked >> waited;
        return Milliseconds(waited / 1e6);
    }

    // As fast as on a screen, so that what loads beside the game has its time. The longest frame.
    Milliseconds play(double seconds)
    {
        Milliseconds longest(0);
        for (double passed = 0; passed < seconds; passed += frameTime.count() / 1000)
        {
            const auto start = Clock::now();
            const Milliseconds delay = getDelay();
            frame();
            const Milliseconds taken = Clock::now() - start - (getDelay() - delay);
            longest = std::max(longest, taken);
            std::this_thread::sleep_for(frameTime - taken);
        }
        return longest;
    }

    Widget& find(const std::string& name, int side = -1)
    {
        Widget* where = getCurrentLayout();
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

    // As the window does before the game begins.
    struct Surroundings
    {
        Surroundings() { keepFreeMemory(); }
        std::unique_ptr<SoundFactory> sounds = createOpenAlSoundFactory();
    } surroundings;
    TestGame whole;
    GameApplication& game = *whole;
};

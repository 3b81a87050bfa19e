// How soon the game shows itself and how much memory it has taken when its first screen is there.
#include "robot/RobotPlayer.h"

#include <algorithm>
#include <cstdio>

int main()
{
    double firstFrame = 1e9;
    long peakMemory = 0;
    for (int i = 0; i < 5; ++i)
    {
        RobotPlayer player;
        if (!player.waitUntil([&] { return player.getColor(683, 300) != 0; }))
            return 1;
        firstFrame = std::min(firstFrame, player.getAge().count());
        if (!player.waitForFirstScreen())
            return 1;
        player.waitUntil([] { return false; }, RobotPlayer::Seconds(0.5));
        peakMemory = std::max(peakMemory, player.getPeakMemory());
    }
    std::printf("first-frame: %.3f s\n", firstFrame);
    std::printf("peak-memory: %.0f MB\n", peakMemory / 1024.0);
}

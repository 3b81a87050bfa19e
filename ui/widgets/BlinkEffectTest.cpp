/*
 * Follows one blink through its three fades, then one that ends unseen.
 */
#include "ui/widgets/BlinkEffect.h"

#include <gtest/gtest.h>

TEST(BlinkEffect, goesBetweenTheSignalAndTheColourThreeTimes)
{
    const uint32_t own = 0xFF0000FF, red = 0xFFFF0000, between = 0xFF7F007F;
    BlinkEffect blink;
    EXPECT_EQ(blink.apply(own), own);
    // Time that passes before start must not shorten the blink.
    blink.update(10000);
    blink.start();
    // Times add up: the last entry reaches 1500 ms, where the effect ends and the own colour
    // returns.
    const std::pair<double, uint32_t> steps[] = {{0, red},   {250, between}, {250, own}, {250, between},
                                                 {250, red}, {250, between}, {250, own}};
    for (const auto& [elapsed, color] : steps)
    {
        EXPECT_TRUE(blink.isActive());
        blink.update(elapsed);
        EXPECT_EQ(blink.apply(own), color);
    }
    EXPECT_FALSE(blink.isActive());
    blink.start();
    blink.update(5000);    // nobody looked meanwhile
    EXPECT_EQ(blink.apply(own), own);
}

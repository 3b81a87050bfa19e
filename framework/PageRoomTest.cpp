#include "framework/PageRoom.h"

#include <gtest/gtest.h>
#include <random>

TEST(PageRoom, placesNeverOverlapAndAllComeBack)
{
    const auto overlap = [](const PixelRect& a, const PixelRect& b)
    { return a.x < b.x + b.width && b.x < a.x + a.width && a.y < b.y + b.height && b.y < a.y + a.height; };

    constexpr int size = 512;
    PageRoom room(size, size);
    std::vector<PixelRect> taken;
    std::mt19937 random(7);
    int refused = 0;
    for (int i = 0; i < 5000; ++i)
    {
        if (taken.size() > 20 && random() % 2)
        {
            std::swap(taken[random() % taken.size()], taken.back());
            room.giveBack(taken.back());
            taken.pop_back();
            continue;
        }
        const int width = 1 + random() % 120, height = 1 + random() % 90;
        const auto place = room.take(width, height);
        if (!place)
        {
            ++refused;
            continue;
        }
        ASSERT_EQ(place->width, width);
        ASSERT_EQ(place->height, height);
        ASSERT_LE(place->x + width, size);
        ASSERT_LE(place->y + height, size);
        for (const PixelRect& each : taken)
            ASSERT_FALSE(overlap(*place, each));
        taken.push_back(*place);
    }
    EXPECT_GT(refused, 0);    // the page was full at times

    for (const PixelRect& each : taken)
        room.giveBack(each);
    EXPECT_TRUE(room.take(size, size));
    EXPECT_FALSE(room.take(1, 1));
}

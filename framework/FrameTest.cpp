/*
 * Builds small frames of white squares and checks which parts of the window findChange names
 * between two of them. The places are tested in the order in which they come out, but not whether
 * a change is slight.
 */
#include "framework/Frame.h"

#include <gmock/gmock.h>

using testing::ElementsAre;

static std::vector<ofRectangle> getChangedParts(const Frame& from, const Frame& to)
{
    const WindowParts parts = findChange(from, to).parts;
    return {parts.begin(), parts.end()};
}

// Squares of 10 pixels.
static Frame drawSquares(const std::vector<ofPoint>& places)
{
    Frame frame = {.width = 400, .height = 300, .quads = {}, .runs = {}};
    for (const auto& [left, top, z] : places)
    {
        const float right = left + 10, bottom = top + 10;
        frame.quads.push_back(
            {{{left, top, 0, 0, ~0u}, {right, top, 0, 0, ~0u}, {right, bottom, 0, 0, ~0u}, {left, bottom, 0, 0, ~0u}}});
    }
    frame.runs = {{.texture = 0, .clip = {}, .start = 0, .end = frame.quads.size()}};
    return frame;
}

TEST(Frame, aSparkThatComesOrGoesLeavesTheRestAlone)
{
    const std::vector<std::vector<float>> sparks = {{20, 60, 100}, {20, 100}, {20, 40, 80, 100}, {20, 40, 80}};
    // From the second row to the third, 100 is found two squares further on, so 40 and 80 are
    // added alone. They come out as one part from 40 to 90.
    const ofRectangle changed[] = {{60, 50, 10, 10}, {40, 50, 50, 10}, {100, 50, 10, 10}};
    const auto draw = [](const std::vector<float>& row)
    {
        std::vector<ofPoint> places;
        for (const float x : row)
            places.push_back({x, 50});
        return drawSquares(places);
    };
    for (size_t i = 0; i < std::size(changed); ++i)
        EXPECT_THAT(getChangedParts(draw(sparks[i]), draw(sparks[i + 1])), ElementsAre(changed[i]));
}

TEST(Frame, whatMovesFarApartLeavesTheRestBetweenAlone)
{
    const auto draw = [](float shift) { return drawSquares({{shift, 0}, {390 - shift, 290}}); };
    // Each square moves by 20 pixels, so its old and new places together make a part 30 wide.
    EXPECT_THAT(getChangedParts(draw(0), draw(20)),
                ElementsAre(ofRectangle{0, 0, 30, 10}, ofRectangle{370, 290, 30, 10}));
}

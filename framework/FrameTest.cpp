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
    Frame frame = {.width = 400, .height = 300, .vertices = {}, .runs = {}};
    for (const auto& [left, top, z] : places)
    {
        const Vertex a = {left, top, 0, 0, ~0u}, b = {left + 10, top, 0, 0, ~0u}, c = {left + 10, top + 10, 0, 0, ~0u},
                     d = {left, top + 10, 0, 0, ~0u};
        frame.vertices.insert(frame.vertices.end(), {a, b, c, a, c, d});
    }
    frame.runs = {{.texture = 0, .clip = {}, .start = 0, .end = frame.vertices.size()}};
    return frame;
}

TEST(Frame, aSparkThatComesOrGoesLeavesTheRestAlone)
{
    const std::vector<std::vector<float>> sparks = {{20, 60, 100}, {20, 100}, {20, 40, 80, 100}, {20, 40, 80}};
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
    EXPECT_THAT(getChangedParts(draw(0), draw(20)),
                ElementsAre(ofRectangle{0, 0, 30, 10}, ofRectangle{370, 290, 30, 10}));
}

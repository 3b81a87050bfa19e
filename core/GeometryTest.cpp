/*
 * Checks the geometry functions at their edges: touching, parallel and zero-length input, missing
 * numbers and angles at a full turn. Exact comparison is used where the floats come out the same,
 * a tolerance where sine and cosine round.
 */
#include "core/Geometry.h"

#include <gtest/gtest.h>

TEST(Geometry, aMoveCrossesASegment)
{
    const struct
    {
        ofPoint start, end;
        bool crosses;
    } cases[] = {
        {{0, 0}, {4, 4}, true},  {{0, 0}, {2, 2}, true},    // ends on it
        {{0, 0}, {1, 1}, false},                            // ends before it
        {{0, 5}, {4, 9}, false},                            // passes beside it
        {{0, 4}, {4, 0}, false},                            // runs along it
        {{2, 2}, {2, 2}, false},                            // stands still on it
    };

    // The segment runs from 0,4 to 4,0, so its middle is 2,2.
    for (const auto& [start, end, crosses] : cases)
        EXPECT_EQ(segmentsIntersect(start, end, {0, 4}, {4, 0}), crosses) << end.x << ", " << end.y;
}

TEST(Geometry, rectanglesAreReadBackAsWritten)
{
    const ofRectangle rect = {-1.5f, 0, 1234.567f, 82};
    EXPECT_EQ(rectToString(rect), "-1.5,0,1234.567,82");
    EXPECT_EQ(rectFromString(rectToString(rect)), rect);
    // The space after the comma must not disturb the number.
    EXPECT_EQ(rectFromString("1, 2"), (ofRectangle{1, 2, 0, 0}));

    EXPECT_EQ(rectIntersection({0, 0, 10, 10}, {5, -5, 10, 10}), (ofRectangle{5, 0, 5, 5}));
    // The first ends at x = 11, where the second begins: a shared edge is no overlap.
    EXPECT_EQ(rectIntersection({1, 1, 10, 10}, {11, 1, 10, 10}), ofRectangle());
}

TEST(Geometry, anglesAreSigned)
{
    EXPECT_NEAR(vectorAngle(vectorFromAngle(-30)), -30, 0.001);
    EXPECT_NEAR(angleBetweenVectors(vectorFromAngle(80), vectorFromAngle(50)), 30, 0.001);
    // The length is 5 without z; with the 9 it would be longer.
    EXPECT_EQ(normalizeVector({3, 4, 9}), (ofPoint{0.6f, 0.8f, 0}));
    EXPECT_EQ(normalizeVector({0, 0, 9}), ofPoint());
}

TEST(Geometry, anAngleStaysBelowAFullTurn)
{
    for (const auto& [angle, normal] : {std::pair{-30, 330}, {360, 0}, {-720, 0}, {750, 30}})
        EXPECT_EQ(normalizeAngle(angle), normal) << angle;
    // In float, 360 minus so little is 360 again, which must come out as 0.
    EXPECT_EQ(normalizeAngle(-1e-7f), 0);
}

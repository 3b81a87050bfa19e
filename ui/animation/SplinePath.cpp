/*
 * Finds a point on a cubic curve that passes through the given points, giving each segment an
 * equal share of t whatever its length.
 */
#include "ui/animation/SplinePath.h"

#include <algorithm>

ofPoint sampleSpline(const std::vector<ofPoint>& points, float t)
{
    if (points.size() < 2)
        return points.empty() ? ofPoint() : ofPoint{points[0].x, points[0].y, 0};

    // Staying below 1 keeps segment + 1 a valid index: with four points, t = 1 gives 2.9997, so
    // segment 2.
    const float place = std::clamp(t, 0.0f, 0.9999f) * (points.size() - 1);
    const size_t segment = static_cast<size_t>(place);
    const float u = place - segment;
    const ofPoint& p1 = points[segment];
    const ofPoint& p2 = points[segment + 1];
    // At either end the missing neighbour is replaced by the end point itself.
    const ofPoint& p0 = segment > 0 ? points[segment - 1] : p1;
    const ofPoint& p3 = segment + 2 < points.size() ? points[segment + 2] : p2;

    // At u = 0 the sum is p1, at u = 1 it is p2, so neighbouring segments meet.
    const ofPoint a0 = p3 - p2 - p0 + p1;
    const ofPoint a1 = p0 - p1 - a0;
    const ofPoint a2 = p2 - p0;
    const ofPoint sample = a0 * (u * u * u) + a1 * (u * u) + a2 * u + p1;
    return {sample.x, sample.y, 0};
}

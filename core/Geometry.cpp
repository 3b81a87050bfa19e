/*
 * Plane geometry on small value types: rectangles, crossing lines, directions and angles, and
 * their text forms. The functions keep no state and return new values. Angles go in and out as
 * degrees and are turned into radians only around the library calls. Rectangles are taken to have
 * a width and height that aren't negative.
 */
#include "core/Geometry.h"

#include "core/Strings.h"

#include <algorithm>
#include <cmath>

namespace
{
constexpr float degreesPerRadian = 180 / pi;
}

ofPoint ofPoint::operator+(const ofPoint& other) const
{
    return {x + other.x, y + other.y, z + other.z};
}

ofPoint ofPoint::operator-(const ofPoint& other) const
{
    return {x - other.x, y - other.y, z - other.z};
}

ofPoint ofPoint::operator*(float factor) const
{
    return {x * factor, y * factor, z * factor};
}

ofPoint ofRectangle::getCenter() const
{
    return {x + width / 2, y + height / 2, 0};
}

bool ofRectangle::inside(float px, float py) const
{
    return px > x && px < x + width && py > y && py < y + height;
}

bool ofRectangle::inside(const ofPoint& point) const
{
    return inside(point.x, point.y);
}

ofPoint rectPosition(const ofRectangle& rect)
{
    return {rect.x, rect.y, 0};
}

ofRectangle rectIntersection(const ofRectangle& a, const ofRectangle& b)
{
    const float left = std::max(a.x, b.x);
    const float top = std::max(a.y, b.y);
    const float right = std::min(a.x + a.width, b.x + b.width);
    const float bottom = std::min(a.y + a.height, b.y + b.height);
    // Rectangles that merely touch count as apart, as in rectsOverlap.
    if (right <= left || bottom <= top)
        return {};
    return {left, top, right - left, bottom - top};
}

bool rectsOverlap(const ofRectangle& a, const ofRectangle& b)
{
    const ofPoint distance = a.getCenter() - b.getCenter();
    // They overlap when the centres are closer than half the summed sizes on both axes. Two of
    // width 10 must be less than 10 apart in x.
    return std::abs(distance.x) < (a.width + b.width) / 2 && std::abs(distance.y) < (a.height + b.height) / 2;
}

ofRectangle rectFromString(const std::string& text)
{
    float numbers[4] = {};
    const std::vector<std::string> pieces = splitString(text, ",", false);
    // Numbers beyond the fourth are ignored.
    for (size_t i = 0; i < std::min<size_t>(pieces.size(), 4); ++i)
        numbers[i] = ofToFloat(pieces[i]);
    return {numbers[0], numbers[1], numbers[2], numbers[3]};
}

std::string rectToString(const ofRectangle& rect)
{
    return formatString("%.7g,%.7g,%.7g,%.7g", rect.x, rect.y, rect.width, rect.height);
}

ofPoint pointFromString(const std::string& text)
{
    const size_t comma = text.find(',');
    // The whole text goes in for x, so ofToFloat has to stop at the comma.
    return {ofToFloat(text), comma == text.npos ? 0 : ofToFloat(text.substr(comma + 1)), 0};
}

bool segmentsIntersect(const ofPoint& moveStart, const ofPoint& moveEnd, const ofPoint& c, const ofPoint& d)
{
    const ofPoint move = moveEnd - moveStart;
    const ofPoint segment = d - c;
    const ofPoint gap = c - moveStart;
    // The cross product of the two directions, 0 when they are parallel. It divides both positions
    // below, so it must be ruled out first.
    const float cross = segment.y * move.x - segment.x * move.y;
    if (cross == 0)
        return false;    // parallel, or one of them is a mere point

    // How far along each line the crossing lies, from 0 at its start to 1 at its end. For a move
    // from 0,0 to 4,4 and a segment from 0,4 to 4,0, cross is -32 and both are -16 / -32 = 0.5.
    const float alongSegment = (gap.x * move.y - gap.y * move.x) / cross;
    const float alongMove = (gap.x * segment.y - gap.y * segment.x) / cross;
    return alongSegment >= 0 && alongSegment <= 1 && alongMove >= 0 && alongMove <= 1;
}

ofPoint normalizeVector(const ofPoint& v)
{
    const float length = std::hypot(v.x, v.y);
    return length > 0 ? ofPoint{v.x / length, v.y / length, 0} : ofPoint{};
}

ofPoint vectorFromAngle(float degrees)
{
    const float radians = degrees / degreesPerRadian;
    return {std::cos(radians), std::sin(radians), 0};
}

float vectorAngle(const ofPoint& v)
{
    return std::atan2(v.y, v.x) * degreesPerRadian;
}

float angleBetweenVectors(const ofPoint& a, const ofPoint& b)
{
    // The arguments are the sine and cosine of the angle, both scaled by the two lengths, so the
    // vectors needn't be normalized. The result lies between -180 and 180.
    return std::atan2(b.x * a.y - b.y * a.x, a.y * b.y + a.x * b.x) * degreesPerRadian;
}

float normalizeAngle(float degrees)
{
    // Whole turns are taken off towards 0: 750 loses 720 and gives 30. -30 has none to lose and
    // becomes 330 below.
    const float turns = std::floor(std::abs(degrees) / 360);
    float angle = degrees - std::copysign(turns * 360, degrees);
    if (angle < 0)
        angle += 360;
    return angle < 360 ? angle : 0;    // a tiny angle below 0 rounds up to a full turn
}

ofPoint lerpPoint(const ofPoint& a, const ofPoint& b, float t)
{
    // A t outside 0 to 1 goes on along the line beyond the points.
    return a + (b - a) * t;
}

int roundToInt(float value)
{
    return static_cast<int>(std::lround(value));
}

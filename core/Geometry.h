#pragma once

#include <numbers>
#include <string>

constexpr float pi = std::numbers::pi_v<float>;

struct ofPoint
{
    float x = 0, y = 0, z = 0;

    ofPoint operator+(const ofPoint& other) const;
    ofPoint operator-(const ofPoint& other) const;
    ofPoint operator*(float factor) const;
    bool operator==(const ofPoint&) const = default;
};

struct ofRectangle
{
    float x = 0, y = 0, width = 0, height = 0;

    ofPoint getCenter() const;
    bool inside(float px, float py) const;    // the edges are outside
    bool inside(const ofPoint& point) const;
    bool operator==(const ofRectangle&) const = default;
};

struct ofColor
{
    float r = 255, g = 255, b = 255, a = 255;
};

struct ofMatrix4x4
{
    float m[16] = {1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1};    // column by column
};

ofPoint rectPosition(const ofRectangle& rect);
ofRectangle rectIntersection(const ofRectangle& a, const ofRectangle& b);    // all 0 when they do not overlap
bool rectsOverlap(const ofRectangle& a, const ofRectangle& b);
ofRectangle rectFromString(const std::string& text);    // "x,y,width,height"; missing numbers are 0
std::string rectToString(const ofRectangle& rect);
ofPoint pointFromString(const std::string& text);    // "x,y"

// Whether a move crosses the line from c to d, ends included. A move along it, or of no length, does not.
bool segmentsIntersect(const ofPoint& moveStart, const ofPoint& moveEnd, const ofPoint& c, const ofPoint& d);

// Directions in the plane: z plays no part. Angles are degrees.
ofPoint normalizeVector(const ofPoint& v);    // a zero vector stays zero
ofPoint vectorFromAngle(float degrees);
float vectorAngle(const ofPoint& v);
float angleBetweenVectors(const ofPoint& a, const ofPoint& b);    // from b to a, signed
float normalizeAngle(float degrees);                              // the same angle from 0 up to, not including, 360

ofPoint lerpPoint(const ofPoint& a, const ofPoint& b, float t);    // a at 0, b at 1
int roundToInt(float value);                                       // halves away from zero

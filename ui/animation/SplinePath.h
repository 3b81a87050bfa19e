#pragma once

#include "core/Geometry.h"

#include <vector>

// The place at t, 0 to 1, on a smooth path through points. One point: always there; none: the origin.
ofPoint sampleSpline(const std::vector<ofPoint>& points, float t);

#pragma once

// Curves that bend the progress of a movement: 0 stays 0 and 1 stays 1.
using EffectorModifier = float (*)(float t);

float easeLinear(float t);         // "linear"
float easeSinExpand(float t);      // "sinexpand": starts slowly
float easeFullArc(float t);        // "fullarc": starts and ends slowly
float easeSinDiminish(float t);    // "sindiminish": ends slowly
float easeBounce(float t);         // "bounce": there at once, then swings

// From 0 to 1 along the cosine between two angles in radians, whose cosines differ.
float easeCosineRange(float t, float from, float to);

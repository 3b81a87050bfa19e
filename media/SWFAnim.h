#pragma once

#include "core/Geometry.h"
#include "media/ImageManager.h"

#include <string>
#include <vector>

// A film whose frames are put together from pictures.
class SWFAnim
{
public:
    bool load(const std::string& path);
    void play(bool loop);
    void update(double elapsedMs);
    void draw(float x, float y);
    bool isFinished() const;

private:
    struct Part
    {
        HeldImage image;
        ofPoint position;
        float rotation, scale, alpha;
    };
    struct Frame
    {
        int end;    // counted in steps from the film's start
        std::vector<Part> parts;
    };

    int getLength() const { return frames.empty() ? 0 : frames.back().end; }

    std::vector<Frame> frames;
    float stepsPerSecond = 25;
    double steps = 0;
    bool playing = false, looping = false;
};

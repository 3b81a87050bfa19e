#pragma once

#include "ui/widgets/JImage.h"

double parseDurationMs(const std::string& text);    // "0.5", "0.5s", "500ms"; 100 when there is no such thing

// "Animation": a row of pictures, each for its own time.
// <Animation fps="20" loop="0"><Frame image="a.png"/><Frame image="b.png" duration="0.3"/></Animation>
class AnimatedImage : public JImage
{
public:
    using JImage::JImage;

    void restart();
    void showFrame(size_t index);    // nothing when there is no such frame

    void loadFromXml(const std::string& basePath, const TiXmlElement* element) override;
    void willAppear() override;
    void loadResources(bool asynchronous) override;
    void unloadResources() override;
    void update(double elapsedMs) override;

    bool loop = true;
    bool playing = true;

private:
    void advance(double elapsedMs);

    struct Frame
    {
        std::string path;
        double duration = 0;
        HeldImage image;    // while on screen
    };
    std::vector<Frame> frames;
    size_t currentFrame = 0;
    double elapsed = 0;
};

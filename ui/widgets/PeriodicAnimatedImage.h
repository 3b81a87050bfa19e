#pragma once

#include "ui/widgets/AnimatedImage.h"

// "PeriodicAnimation": plays once, rests for a random time, and plays again. period="3,1": rests 2 to 4 seconds
class PeriodicAnimatedImage : public AnimatedImage
{
public:
    using AnimatedImage::AnimatedImage;
    void loadFromXml(const std::string& basePath, const TiXmlElement* element) override;
    void willAppear() override;
    void update(double elapsedMs) override;

private:
    void rest();

    float pause = 1;     // seconds
    float spread = 1;    // how much longer or shorter it may be
    double countdown = 0;
};

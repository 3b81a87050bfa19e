#pragma once

#include "media/ParticleSystem.h"
#include "ui/Widget.h"

// "Particles": a particle system in the widget tree. With a lifetime it is a burst that removes itself at its end.
class ParticleWidget : public Widget
{
public:
    explicit ParticleWidget(const std::string& name = "", const std::string& file = "");
    ~ParticleWidget() override;

    void setLifetime(double ms);    // both fields below

    void loadFromXml(const std::string& basePath, const TiXmlElement* element) override;
    void loadResources(bool asynchronous) override;
    void unloadResources() override;
    void setVisible(bool visible) override;    // true starts with no particles
    void setPositionXY(float x, float y) override;
    void willDisappear() override;
    void drawContent() override;
    void update(double elapsedMs) override;

    std::string file;
    double lifetime = 0;    // emits for so long; 0: for ever
    double remaining = 0;
    bool localpos = true;    // particles move with the widget; else they stay where they were emitted

private:
    void updateSystem(double elapsedMs);

    std::unique_ptr<ParticleSystem> system;
};

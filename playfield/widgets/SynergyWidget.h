#pragma once

#include "core/EventDispatcher.h"
#include "ui/Widget.h"

// "SynergyWidget": the light power. Its progress bar "_mask" hides the part that is missing, and glides to a new value
// once it is told to.
class SynergyWidget : public Widget, public EventListener
{
public:
    explicit SynergyWidget(const std::string& name = "");

    void loadFromXml(const std::string& basePath, const TiXmlElement* element) override;
    void willAppear() override;
    void willDisappear() override;
    void update(double elapsedMs) override;
    bool onEvent(const Event& event) override;

private:
    void showPercent();

    int startPercent = 0;    // shown when it appears
    int targetPercent = 0;
    float shownPercent = 0;
    bool gliding = false;
};

#pragma once

#include "planet/view/PlanetControl.h"
#include "ui/animation/EffectorChain.h"

#include <memory>
#include <vector>

class PlanetImage;

// Shows the player what is new on the planet, one element after another: the planet flies to it, it sparkles, fades in
// and glows.
class PlanetElementShower
{
public:
    enum Mode
    {
        Quick = 0,       // from afar, four a second
        OneByOne = 1,    // close to each
        Cinema = 2       // the same without the glow
    };

    explicit PlanetElementShower(PlanetControl& control) : control(control) {}
    ~PlanetElementShower() { isRunning = false; }

    void start(Mode wanted);    // nothing while it is busy; many new elements come quickly
    void showNext();
    void update(double elapsedMs);
    bool isBusy() const { return !shown.empty(); }
    void dropEffects();
    void endShow();    // all that was found stands there at rest

    static bool isShowRunning() { return isRunning; }    // somewhere; missions wait for its end

    Mode mode = Quick;
    bool paused = false;

private:
    struct ShownElement
    {
        WidgetPointer<Widget> picture;
        std::unique_ptr<EffectorChain> effects;
    };
    void addSparks(PlanetImage& picture, EffectorChain& effects);
    void addGlow(PlanetImage& picture, EffectorChain& effects, bool once);
    void flyTo(const Widget& picture);
    ofPoint findOnPlanet(const Widget& picture) const;
    void goOn();

    PlanetControl& control;
    std::vector<ShownElement> shown;
    double elapsed = 0;    // since the last one was shown
    static bool isRunning;
};

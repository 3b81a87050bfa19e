#pragma once

#include "core/EventDispatcher.h"
#include "planet/screen/PlanetCinema.h"
#include "planet/view/PlanetElementShower.h"
#include "planet/view/PlanetFling.h"
#include "planet/view/PlanetParallax.h"
#include "planet/view/PlanetPinch.h"
#include "ui/Layout.h"
#include "ui/widgets/JButton.h"

#include <array>

// "PlanetLayout": the planet, with all that the player has found. Shows what is new, lets itself be turned, dragged and
// zoomed, plays everything again in the cinema, and introduces itself on the first visit.
class PlanetLayout : public Layout, public EventListener
{
public:
    PlanetLayout();

    void willAppear() override;
    void willDisappear() override;
    void didDisappear() override;
    void update(double elapsedMs) override;

    bool touchDown(const ofPoint& point) override;
    bool touchMoved(const ofPoint& point) override;
    bool touchUp(const ofPoint& point) override;
    void touchCancelled(const ofPoint& point) override;
    bool mouseScrolled(const ofPoint& delta) override;
    bool touchesBegan(const TouchMap& points) override;
    void touchesMoved(const TouchMap& points) override;
    void touchesEnded(const TouchMap& points) override;

    bool onEvent(const Event& event) override;
    void onBack() override;    // from the cinema to the planet first

    static bool leadsToFirstPicture();    // the first way back, where there is a picture to search

private:
    void findParts();
    void arrive();
    void beginIntro();
    void takeWayBack();

    void rotateBy(bool inertia, float delta, double milliseconds);
    void turnByButtons(double elapsedMs);
    void drift(double elapsedMs);
    void introduce(double elapsedMs);
    void drawEachStep();
    bool isOnPlanet(const ofPoint& point) const;
    void showElements();    // at rest
    void leave();
    void endIntro();

    PlanetControl control;
    PlanetElementShower sequencer{control};
    PlanetCinema cinema{*this, control, sequencer};
    PlanetParallax parallaxFar{control}, parallaxNear{control};
    PlanetWidget* planet = nullptr;
    std::array<float, 4> lastPlace = {};    // of the planet: x, y, scale, turn
    JButton* rotateLeftButton = nullptr;
    JButton* rotateRightButton = nullptr;
    bool busy = false;    // something new appears: the player only watches

    ofPoint dragPoint;
    bool dragging = false;
    PlanetFling fling;
    ofPoint lastRelease;
    double sinceRelease = 0;
    PlanetPinch pinch;

    bool introDone = false;
    float introAngleOffset = 30;
    float buttonSpeed = 0, buttonDirection = 0;    // degrees a second
};

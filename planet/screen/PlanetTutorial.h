#pragma once

#include "core/EventDispatcher.h"
#include "core/SchedulerTime.h"
#include "progression/tutorials/ATutorial.h"
#include "progression/tutorials/TutorialPopup.h"

class Widget;

TutorialDirection tutorialDirectionFor(const Widget* widget);    // towards the edge of the screen that is near

// Guidance of one arrow.
class PlanetTutorialPopup : public ATutorial
{
public:
    using ATutorial::ATutorial;
    void stop() override { popup.removeArrows(); }
    void reset() override;

protected:
    void finish();
    void pointAtTool(const char* tool, const char* text);    // in the toolbar of the screen

    TutorialPopup popup;
};

// Gives the player time to look at the planet: for new elements to appear twice, or a moment once all have landed.
class PlanetTutorial01 : public ATutorial, public EventListener, public TimerListener
{
public:
    PlanetTutorial01() : ATutorial("tut_planet_1", "Planet") {}
    void start() override;
    void stop() override;
    void saveState(TiXmlElement* element) const override;
    void loadState(const TiXmlElement* element) override;
    void reset() override;
    bool onEvent(const Event& event) override;
    void onTimer(double elapsedMs) override;
    void onTick(double elapsedMs) override;

private:
    void finish();
    int elementShowedCount = 0;
    bool hasLookedAround = false;
};

// Then points at the way back.
class PlanetTutorial02 : public PlanetTutorialPopup, public EventListener
{
public:
    PlanetTutorial02() : PlanetTutorialPopup("tut_planet_2", "Planet") {}
    void start() override;
    void stop() override;
    bool onEvent(const Event& event) override;
};

// Leads from the playfield to the first new missions.
class PlanetTutorial03 : public PlanetTutorialPopup
{
public:
    PlanetTutorial03() : PlanetTutorialPopup("tut_planet_3", "Groups") {}
    void start() override;
    void onTick(double elapsedMs) override;

private:
    double countdown = 0;    // milliseconds
};

#pragma once

#include <string>

class JButton;
class Layout;
class PlanetControl;
class PlanetElementShower;

void enableTool(JButton* button, bool enabled);    // of the planet; its "icon" is pale while it can't be used

// Plays everything again that the player has found on the planet.
class PlanetCinema
{
public:
    PlanetCinema(Layout& screen, PlanetControl& control, PlanetElementShower& sequencer)
        : screen(screen), control(control), sequencer(sequencer)
    {
    }

    void appear();    // closed; its button waits for the first find
    bool isOpen() const;
    void run(const std::string& command);    // "start", "pause", "play", "next", "finish"

private:
    void start();
    void resume();
    void setPaused(bool paused);
    void updateButton();

    Layout& screen;
    PlanetControl& control;
    PlanetElementShower& sequencer;
};

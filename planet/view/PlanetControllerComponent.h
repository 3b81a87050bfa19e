#pragma once

class PlanetControl;

// Moves the planet in one way. The screen drives it in each frame.
class PlanetControllerComponent
{
public:
    virtual ~PlanetControllerComponent() = default;
    virtual void bind(PlanetControl* owner) { control = owner; }    // the screen appears
    virtual void update(double elapsedMs) = 0;
    virtual bool isActive() const = 0;    // it moves

protected:
    PlanetControl* control = nullptr;
};

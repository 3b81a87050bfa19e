#pragma once

#include "core/Geometry.h"

#include <memory>
#include <string>
#include <vector>

class ParticleEmitter;

// Sparks, smoke and the like: emitters that share a position.
class ParticleSystem
{
public:
    ParticleSystem();
    ~ParticleSystem();

    void update(double hundredths);    // time step in 1/100 s
    void draw();
    void setPosition(float x, float y);
    void setGlobalCoordinates(bool on);    // particles stay where they are when the system moves
    void restart();                        // without the live particles; emitters that have stopped stay so
    void stopEmitting();
    bool isFinished() const;    // nothing emits, nothing lives
    void destroy();

private:
    friend std::unique_ptr<ParticleSystem> loadParticleSystem(const std::string& path);

    ofPoint position;
    std::vector<std::unique_ptr<ParticleEmitter>> emitters;
};

std::unique_ptr<ParticleSystem>
loadParticleSystem(const std::string& path);    // without emitters when there is no file

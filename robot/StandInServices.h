#pragma once

#include "platform/http/ServicesProcess.h"

// Servers on this machine for the games that are started from now on, and a browser that agrees to every login and pays
// for everything.
class StandInServices : public ServicesProcess
{
public:
    enum Mood
    {
        Answering,
        Refusing    // nobody is there
    };

    explicit StandInServices(Mood mood = Answering);
    ~StandInServices();

private:
    const std::string usualPath;
};

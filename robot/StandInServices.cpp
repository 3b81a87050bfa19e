#include "robot/StandInServices.h"

#include <cstdlib>

StandInServices::StandInServices(Mood mood) : ServicesProcess(SERVICES), usualPath(std::getenv("PATH"))
{
    setenv("QUORVANE_SERVICES", settings.c_str(), 1);
    setenv("PATH", (BROWSER ":" + usualPath).c_str(), 1);
    if (mood == Refusing)
        stop();
}

StandInServices::~StandInServices()
{
    unsetenv("QUORVANE_SERVICES");
    setenv("PATH", usualPath.c_str(), 1);
}

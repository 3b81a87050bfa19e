#include "core/Application.h"

namespace
{
Application* theApplication = nullptr;
}

Application* Application::instance()
{
    return theApplication;
}

void Application::setInstance(Application* application)
{
    theApplication = application;
}

uint32_t Application::packCode(int digits)
{
    const auto digit = [digits](int power) { return static_cast<uint32_t>(digits / power % 10 + 1); };
    return digit(1) << 24 | digit(1000) << 16 | digit(100) << 8 | digit(10);
}

// Declared in the headers of their classes: whoever needs one thing does not depend on all the others.

Config& config()
{
    return *theApplication->getConfig();
}

int64_t currentTime()
{
    return theApplication->currentTime();
}

std::string getDataPath(const std::string& path)
{
    return theApplication->getDataPath(path);
}

std::string getAspectPath(const std::string& path)
{
    return theApplication->getAspectPath(path);
}

std::string getImagePath(const std::string& path, int resolutionIndex)
{
    return theApplication->getImagePath(path, resolutionIndex);
}

std::string getSavePath(const std::string& path)
{
    return theApplication->getSavePath(path);
}

std::string getSaveFolder()
{
    return theApplication->getSaveFolder();
}

SchedulerTime* getScheduler()
{
    return theApplication ? theApplication->getScheduler() : nullptr;
}

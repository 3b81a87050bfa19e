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

Config& config()
{
    return *Application::instance()->getConfig();
}

GameFlow* gameFlow()
{
    return Application::instance()->getGameFlow();
}

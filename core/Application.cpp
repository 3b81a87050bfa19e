/*
 * Passes plain function calls on to the one Application object and packs service codes into a
 * number. The forwarding functions need that object to exist already; getScheduler alone answers
 * null without it.
 */
#include "core/Application.h"

uint32_t Application::packCode(int digits)
{
    // The 1 added to each digit keeps a 0 apart from an empty byte. 1234 gives 5, 2, 3, 4 from the
    // top byte down: 0x05020304.
    const auto digit = [digits](int power) { return static_cast<uint32_t>(digits / power % 10 + 1); };
    return digit(1) << 24 | digit(1000) << 16 | digit(100) << 8 | digit(10);
}

// Declared in the headers of their classes: whoever needs one thing does not depend on all the others.

Config& config()
{
    return *Application::instance()->getConfig();
}

int64_t currentTime()
{
    return Application::instance()->currentTime();
}

std::string getDataPath(const std::string& path)
{
    return Application::instance()->getDataPath(path);
}

std::string getAspectPath(const std::string& path)
{
    return Application::instance()->getAspectPath(path);
}

std::string getImagePath(const std::string& path, int resolutionIndex)
{
    return Application::instance()->getImagePath(path, resolutionIndex);
}

std::string getSavePath(const std::string& path)
{
    return Application::instance()->getSavePath(path);
}

std::string getSaveFolder()
{
    return Application::instance()->getSaveFolder();
}

SchedulerTime* getScheduler()
{
    Application* const application = Application::instance();
    return application ? application->getScheduler() : nullptr;
}

#include "app/WinQVApp32.h"

#include "app/GameApplication.h"
#include "core/Log.h"
#include "framework/Monitor.h"
#include "platform/WinDevice32.h"

std::unique_ptr<Device> WinQVApp32::createDevice(const std::string& dataRoot)
{
    auto desktop = std::make_unique<WinDevice32>(dataRoot);
    if (!desktop->claimSaves())
    {
        ofLog(OF_FATAL_ERROR, "The game is running already, with the saves in %s.", desktop->getSaveRoot());
        bringToFront(title);
        return nullptr;
    }
    application->setSaveFolder(desktop->getSaveRoot());
    return desktop;
}

#pragma once

#include "app/SteamApp.h"

// The desktop game with its purchases.
class WinQVApp32 : public SteamApp
{
protected:
    std::unique_ptr<Device> createDevice(const std::string& dataRoot) override;
};

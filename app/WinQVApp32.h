#pragma once

#include "app/SteamApp.h"

// The desktop game with its purchases.
class WinQVApp32 : public SteamApp
{
public:
    static constexpr const char* title = "Quorvane";

protected:
    std::unique_ptr<Device> createDevice(const std::string& dataRoot) override;
};

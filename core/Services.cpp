#include "core/Services.h"

#include "core/Config.h"
#include "core/Device.h"
#include "core/Log.h"

#include <cstdlib>
#include <memory>

static std::unique_ptr<const Config> services;

void loadServices(const std::string& path)
{
    const char* const other = std::getenv("QUORVANE_SERVICES");
    const std::string file = other && *other ? other : path;
    std::string text;
    if (!Device::instance()->readFile(file, text) && file != path)
        ofLog(OF_WARNING, "%s: can't read this file of services", file);
    setServices(text);
}

void setServices(const std::string& text)
{
    services = std::make_unique<Config>(text);
}

std::string getService(const std::string& key)
{
    return services ? services->getString(key) : "";
}

bool hasPaymentService()
{
    return !getService("payment_address").empty();
}

bool hasFacebookService()
{
    return !getService("facebook_address").empty();
}

bool hasTwitterService()
{
    return !getService("twitter_address").empty();
}

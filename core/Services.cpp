#include "core/Services.h"

#include "core/Config.h"
#include "core/Device.h"
#include "core/Log.h"

#include <algorithm>
#include <cstdlib>
#include <initializer_list>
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

std::string getServiceSecret(const std::string& key)
{
    return services ? services->getDecryptedString(key) : "";
}

// Logins and saves travel there, so nobody on the way may read or answer: "https", but for this machine itself.
static bool isSafeAddress(const std::string& address)
{
    const std::string plain = "http://";
    if (!address.starts_with(plain))
        return address.starts_with("https://");
    const std::string host = address.substr(plain.size(), address.find_first_of(":/", plain.size()) - plain.size());
    return host == "localhost" || host == "127.0.0.1";
}

static bool areGiven(const std::string& address, std::initializer_list<const char*> keys = {})
{
    return isSafeAddress(getService(address)) &&
           std::ranges::none_of(keys, [](const char* key) { return getService(key).empty(); });
}

bool hasGameServer()
{
    return areGiven("game_server_address", {"game_server_salt"});
}

bool hasPaymentService()
{
    return areGiven("payment_address");
}

bool hasFacebookService()
{
    return areGiven("facebook_address", {"facebook_secret"}) && areGiven("facebook_login_address");
}

bool hasTwitterService()
{
    return areGiven("twitter_address", {"twitter_key", "twitter_secret"});
}

bool hasCloudService()
{
    return areGiven("cloud_address") && hasFacebookService();
}

bool hasPromotionService()
{
    return areGiven("promotion_address");
}

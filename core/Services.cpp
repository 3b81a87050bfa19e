/*
 * Holds the entries for outside services in one Config and tells from them which services are on.
 * loadServices picks the file, passes its text to setServices and then logs the services that are
 * wanted but faulty. The questions at the end look the values up afresh through isOn, so a new
 * text counts from the next question on.
 */
#include "core/Services.h"

#include "core/Config.h"
#include "core/Device.h"
#include "core/Log.h"
#include "core/Url.h"

#include <cstdlib>
#include <memory>
#include <string>
#include <vector>

// Null until setServices runs; the lookups then answer "".
static std::unique_ptr<const Config> services;

namespace
{
// Holds the names of entries, not their values. One bad address or empty key turns the service
// off.
struct Service
{
    std::vector<std::string> addresses, keys;    // whoever gives the first one wants the service
};
const Service gameServer = {{"game_server_address"}, {"game_server_salt"}};
const Service payment = {{"payment_address", "payment_page_address", "game_server_address"}, {}};
const Service offerWall = {{"offer_wall_address", "game_server_address"}, {}};
const Service facebook = {{"facebook_address", "facebook_login_address"}, {"facebook_secret"}};
const Service twitter = {{"twitter_address"}, {"twitter_key", "twitter_secret"}};
const Service promotion = {{"promotion_address"}, {}};
// Everything that Facebook needs is listed here too, so whatever turns Facebook off turns the
// cloud off as well.
const Service cloud = {{"cloud_address", "facebook_address", "facebook_login_address"}, {"facebook_secret"}};

// The first thing that isn't as it should be; "" when all is.
std::string findFault(const Service& service)
{
    // Addresses go first, so a key is named only when all addresses pass.
    for (const std::string& address : service.addresses)
        if (!isPrivateAddress(getService(address)))
            return address;
    for (const std::string& key : service.keys)
        if (getService(key).empty())
            return key;
    return "";
}

bool isOn(const Service& service)
{
    return findFault(service).empty();
}

void tellFaults()
{
    for (const Service& service : {gameServer, payment, offerWall, facebook, twitter, promotion, cloud})
    {
        const std::string& name = service.addresses[0];
        const std::string fault = findFault(service);
        // A service whose first address is empty isn't wanted, so it is off without a word in the
        // log.
        if (!getService(name).empty() && !fault.empty())
            ofLog(OF_WARNING, "The service at %s is off, as %s %s", name, fault,
                  getService(fault).empty() ? "is missing" : "doesn't begin with https://");
    }
}
}

void loadServices(const std::string& path)
{
    const char* const other = std::getenv("QUORVANE_SERVICES");
    // A variable that is set but empty counts as not set.
    const std::string file = other && *other ? other : path;
    std::string text;
    // Only the file named by the variable is worth a warning; one that can't be read at `path` is
    // passed over in silence.
    if (!Device::instance()->readFile(file, text) && file != path)
        ofLog(OF_WARNING, "%s: can't read this file of services", file);
    setServices(text);
    tellFaults();
}

void setServices(const std::string& text)
{
    services = std::make_unique<Config>(text);
}

std::string getService(const std::string& key)
{
    return services ? services->getString(key) : "";
}

std::string getSettingOrService(const std::string& setting, const std::string& key)
{
    const std::string value = config().getString(setting);
    return value.empty() ? getService(key) : value;
}

std::string getServiceSecret(const std::string& key)
{
    return services ? services->getDecryptedString(key) : "";
}

bool hasGameServer()
{
    return isOn(gameServer);
}

bool hasPaymentService()
{
    return isOn(payment);
}

bool hasOfferWall()
{
    return isOn(offerWall);
}

bool hasFacebookService()
{
    return isOn(facebook);
}

bool hasTwitterService()
{
    return isOn(twitter);
}

bool hasCloudService()
{
    return isOn(cloud);
}

bool hasPromotionService()
{
    return isOn(promotion);
}

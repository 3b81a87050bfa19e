/*
 * Answers questions about the device by the name of the method, and derives some abilities from
 * the services that are set up. The constructor fills a table with one function for each listed
 * method, and query() looks a name up and runs its function, so an answer is worked out anew each
 * time. The answerText() overloads turn the different return types into text.
 */
#include "core/Device.h"

#include "core/SaveQueue.h"
#include "core/Services.h"

#include <concepts>

namespace
{
std::string answerText(const std::string& answer)
{
    return answer;
}

std::string answerText(std::integral auto answer)
{
    return std::to_string(answer);
}

// A bool fits the integral template as well, but a plain function wins over a template. Without
// this one, true would read "1".
std::string answerText(bool answer)
{
    return answer ? "true" : "false";
}

std::string answerText(const std::vector<std::string>& answers)
{
    std::string text;
    for (const std::string& answer : answers)
        text += (text.empty() ? "" : ",") + answer;
    return text;
}

// Tells only whether there is a service; the comparison gives a bool, so the overload above writes
// it.
std::string answerText(const SocialNetworkService* service)
{
    return answerText(service != nullptr);
}
}

// The queue is made before the other members, so it gets a Device that is still being built.
Device::Device() : saves(std::make_unique<SaveQueue>(*this))
{
// The method's name becomes the key. The call is virtual and happens at query time, so a derived
// class's override answers.
#define QUERY(operation) queries[#operation] = [this] { return answerText(operation()); }
    QUERY(getGameID);
    QUERY(getShortGameID);
    QUERY(getGameIDSuffix);
    QUERY(getGameType);
    QUERY(getInitialGameType);
    QUERY(getGameTypeName);
    QUERY(getVersion);
    QUERY(getRevision);
    QUERY(getPlatform);
    QUERY(getStore);
    QUERY(getUDID);
    QUERY(getDeviceDesc);
    QUERY(getDeviceResolution);
    QUERY(getRegion);
    QUERY(getTimeZone);
    QUERY(getPreferredLanguages);
    QUERY(getPushToken);
    QUERY(getAchievementID);

    QUERY(getQVLink);
    QUERY(getQMLink);
    QUERY(canSendMail);
    QUERY(hasReviewPage);

    QUERY(hasFullscreenSupport);
    QUERY(isFullscreen);
    QUERY(hasGraphicsCard);

    QUERY(isNetworkAvailable);
    QUERY(hasFacebookSupport);
    QUERY(hasTwitterSupport);
    QUERY(hasGooglePlusSupport);
    QUERY(hasNativeShareSupport);
    QUERY(hasSocialSupport);
    QUERY(hasSocialNetwork);
    QUERY(hasNews);
    QUERY(hasVideoAds);
    QUERY(hasVideoAvail);
    QUERY(hasNativeWaitIndicator);
    QUERY(hasLocalNotifications);
    QUERY(hasRemoteNotifications);
    QUERY(isRemoteNotificationsEnabled);
    QUERY(hasInApp);
    QUERY(hasInAppSupport);
    QUERY(hasBankScreen);
#undef QUERY
}

// Stands here because deleting the queue needs the whole SaveQueue, which the header only
// declares.
Device::~Device() = default;

bool Device::hasFacebookSupport() const
{
    return hasFacebookService();
}

bool Device::hasTwitterSupport() const
{
    return hasTwitterService();
}

bool Device::hasSocialSupport() const
{
    return hasFacebookSupport() || hasTwitterSupport() || hasGooglePlusSupport() || hasNativeShareSupport();
}

bool Device::hasReviewPage() const
{
    return !getService("review").empty();
}

bool Device::hasNews() const
{
    return hasGameServer() || hasPromotionService();
}

bool Device::hasInApp() const
{
    return hasPaymentService();
}

bool Device::hasInAppSupport() const
{
    return hasPaymentService();
}

std::string Device::query(const std::string& name) const
{
    const auto entry = queries.find(name);
    return entry == queries.end() ? "" : entry->second();
}

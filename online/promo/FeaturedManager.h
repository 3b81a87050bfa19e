#pragma once

#include "core/IReload.h"
#include "core/Published.h"
#include "platform/http/ofxHttpUtils.h"

#include <cstdint>
#include <map>
#include <set>
#include <string>
#include <vector>

// A picture that leads to a page. <banner id="spring" url="https://…" image="https://…/spring.png" priority="1"/>
struct FeaturedBanner
{
    std::string id, target, url;
    std::string image;       // an address, or a picture of the game
    int priority = 10000;    // the lowest first
    int reward = 0;
    bool broken = false;    // its picture can't be shown
    uint32_t click = 0;     // the last one, in seconds since 1970
};

// The banners that the game server sends at the start. They take turns; one that was clicked rests for a day.
class FeaturedManager : public ofxHttpEventListener, public IReload
{
public:
    FeaturedManager();
    void reload() override;

    void receive(const std::string& text);    // from the server
    void parseBanners(const std::string& text, bool fromCache);
    FeaturedBanner nextBanner();                       // its image is a full path; without an id when none is due
    void onBannerClick(const std::string& id = "");    // "": the one handed out last
    void markBroken(const std::string& id);
    std::set<std::string> getPictures() const;    // of the whole list, as it names them

    void onSuccess(const ofxHttpResponse& response) override;
    void onFailure(const ofxHttpResponse&) override {}

private:
    void loadKept();    // those of the last time, or else those that come with the game
    void save();
    void downloadImages();

    std::map<std::string, FeaturedBanner> banners;    // all since the start, by id
    std::vector<std::string> order;
    std::size_t cursor = 0;                          // in the order; may stand at its end
    std::map<std::string, std::string> downloads;    // what was asked for, and the address without a scale
    Published<FeaturedManager> published{this};
};

bool isRemoteImage(const std::string& name);                // a web address
std::string addScaleSuffix(const std::string& fileName);    // "a.png" is "a@2x.png" on a screen of double density

inline FeaturedManager* getFeatured()
{
    return Published<FeaturedManager>::get();
}

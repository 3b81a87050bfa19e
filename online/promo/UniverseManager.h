#pragma once

#include "core/IReload.h"
#include "core/Published.h"
#include "platform/http/ofxHttpUtils.h"

#include <map>
#include <set>
#include <string>
#include <vector>

struct UniverseImage
{
    std::string uri;        // an address, or a picture of the game
    bool cached = false;    // a file of the save folder, by its full path
};

struct UniverseButton
{
    enum Type
    {
        Banner = 0,
        Platform = 1,    // a store
        Main = 2
    };
    int type = Banner;
    std::string id;
    std::string click;    // an address
    UniverseImage image, image2;
};

struct UniverseGameInfo
{
    std::string id;
    UniverseImage banner, gameImage, gameImage2, icon;
    std::vector<UniverseButton> buttons;
    std::vector<std::string> descriptions = std::vector<std::string>(4);    // keys
    std::vector<UniverseImage> screenshots;
    bool shown = true;

    template <class Call> void forEachImage(Call call)
    {
        for (UniverseImage* image : {&banner, &gameImage, &gameImage2, &icon})
            call(*image);
        for (UniverseButton& button : buttons)
        {
            call(button.image);
            call(button.image2);
        }
        for (UniverseImage& screenshot : screenshots)
            call(screenshot);
    }
};

class UniverseManagerListener
{
public:
    virtual ~UniverseManagerListener();    // hears nothing from now on
    virtual void onImageDownloaded() = 0;
};

// The makers' other games, as the game server or the file universe/universe.json tells of them.
class UniverseManager : public ofxHttpEventListener, public IReload
{
public:
    UniverseManager() { addToReloadList(this); }
    void reload() override { downloadImages(); }    // each player has copies of the pictures
    void load();
    void downloadImages();
    UniverseGameInfo getGame(const std::string& id);    // with pictures as they can be loaded
    std::set<std::string> getPictures() const;          // of all games, as they are named there

    void addListener(UniverseManagerListener& listener);
    void removeListener(UniverseManagerListener& listener);
    void onSuccess(const ofxHttpResponse& response) override;
    void onFailure(const ofxHttpResponse&) override {}

private:
    void loadGames(const std::vector<std::string>& ids, const std::vector<std::string>& games,
                   const std::vector<std::string>& orders);

    std::map<std::string, UniverseGameInfo> games;
    std::set<std::string> pictures;    // of the games whose pictures were asked for last
    std::set<std::string> pendingDownloads;
    std::vector<UniverseManagerListener*> listeners;
    Published<UniverseManager> published{this};
};

std::string resolveUniverseLink(const std::string& text);    // a name of data/links.plist, or an address

inline UniverseManager* getUniverse()
{
    return Published<UniverseManager>::get();
}

#pragma once

#include "core/IReload.h"
#include "core/Published.h"
#include "online/promo/PromoOperator.h"
#include "platform/CommonDownloadManager.h"
#include "platform/http/ofxHttpUtils.h"

#include <memory>
#include <optional>
#include <string>
#include <vector>

// A picture or video that a promotion brings. Each version lies in a folder of its own.
struct PromoFile
{
    std::string getUrl() const { return path + filename; }
    std::string getFullPath() const;
    bool isPresent() const;

    int version = 0;
    std::string path, filename;
    std::string localPath;    // below the save folder
};

struct Promo
{
    const PromoFile* findFile(const std::string& url) const;
    void parseFiles();

    int id = 0;
    std::string type;
    std::vector<PromoFile> files;
    std::string text;    // as the server sent it; the operators read the rest
};

// What the makers of the game have to tell: asked for at the start, and kept for the times without a net. The operators
// choose what is shown at each place. Exists only where there is a server for it.
class PromoManager : public ofxHttpEventListener, public DownloadManagerDelegate, public IReload
{
public:
    PromoManager();
    ~PromoManager() override;

    void reload() override { start(); }    // each player has a copy
    void start();                          // applies what was kept, and asks for news
    void applyContent(const std::string& text, bool fromServer);
    std::vector<const Promo*> getPromos(const std::string& type) const;    // "": all

    // The one of that kind, made when it is first asked for.
    template <class Operator> Operator* getOperator()
    {
        for (const auto& made : operators)
            if (auto* const found = dynamic_cast<Operator*>(made.get()))
                return found;
        auto made = std::make_unique<Operator>();
        made->refresh();
        Operator* const added = made.get();
        addOperator(std::move(made));
        return added;
    }
    void addOperator(std::unique_ptr<PromoOperator> made) { operators.push_back(std::move(made)); }
    void refreshOperators();

    // While anything is on show, news waits.
    void holdContent() { ++holds; }
    void releaseContent();

    void reportEvent(const std::string& name, const std::string& url, const PromoLink* link) const;

    void onSuccess(const ofxHttpResponse& response) override;
    void onFailure(const ofxHttpResponse&) override {}
    void downloadFinished(const std::string&, const std::string&) override {}
    void downloadFailed(const std::string&) override {}

private:
    static std::string buildRequestUrl();
    std::string readSaved() const;
    bool parsePromos(const std::string& text);
    void downloadResources();
    void pruneResources(const std::vector<std::string>& wanted) const;

    std::string requestUrl;
    std::optional<std::string> pendingText;
    int holds = 0;
    std::vector<std::unique_ptr<Promo>> promos;
    std::vector<std::unique_ptr<PromoOperator>> operators;
    Published<PromoManager> published{this};
};

// Null without a server
inline PromoManager* getPromotions()
{
    return Published<PromoManager>::get();
}

#pragma once

#include "core/GameType.h"
#include "core/Published.h"

#include <functional>
#include <map>
#include <memory>
#include <string>
#include <vector>

class VideoPlaybackDelegate;
class ScalingImage;
class JsonDocument;
class SaveQueue;

struct StoreProduct
{
    std::string storeId, price, info;
};

struct RestoredPurchase
{
    std::string storeId, receipt;
};

struct FileEntry
{
    std::string name;
    bool isFolder = false;
};

enum class SaveState
{
    Sound,
    Missing,
    Damaged,
    Repaired,     // it was missing or damaged, and the save before it has taken its place
    Unreadable    // for now: nobody knows what is in it
};
inline bool hasText(SaveState state)
{
    return state == SaveState::Sound || state == SaveState::Repaired;
}
using PurchaseCallback =
    std::function<void(const std::string& storeId, const std::string& receipt, bool success, const std::string& error)>;

// Who asked for a login. Hears nothing once it is gone.
class LoginClient
{
public:
    LoginClient() = default;
    LoginClient(const LoginClient&) = delete;
    LoginClient& operator=(const LoginClient&) = delete;
    virtual ~LoginClient() = default;
    virtual void onAuthorized() = 0;
    virtual void onAuthorizationFailed() = 0;
    virtual void onLoginForgotten() {}     // the page was left alone for so long that nobody waits for it
    virtual void onLoginImpossible() {}    // this machine can't open the page now
    virtual JsonDocument& getLoginState() = 0;    // "url": the page that the browser is sent to

    const std::shared_ptr<LoginClient> link{this, [](LoginClient*) {}};
};

class SocialNetworkService
{
public:
    virtual ~SocialNetworkService() = default;
    virtual bool isLoggedIn() const = 0;
};

// The machine and the build that the game runs on. Answers that are the same on every desktop stand here.
class Device
{
public:
    static Device* instance() { return Published<Device>::get(); }
    Device();
    virtual ~Device();

    // Files, for any thread. What the player has made and what was downloaded are save files, and lie encrypted. Those
    // that can't be had again go through the queue.
    const std::unique_ptr<SaveQueue> saves;
    virtual bool readFile(const std::string& path, std::string& text) { return false; }
    virtual SaveState readSave(const std::string& path, std::string& text) { return SaveState::Missing; }
    bool readSaveFile(const std::string& path, std::string& text) { return hasText(readSave(path, text)); }
    // For a text that its reader can't make sense of: keeps the file under another name and gives the save before it.
    virtual SaveState recoverSave(const std::string& path, std::string& text) { return SaveState::Damaged; }
    virtual bool writeSaveFile(const std::string& path, const std::string& bytes) { return false; }
    // Texts by name, for one folder: all of them or, with the answer false, none.
    virtual bool replaceSaveFiles(const std::string& folder, const std::map<std::string, std::string>& files)
    {
        return false;
    }
    virtual bool fileExists(const std::string& path) { return false; }
    virtual void deleteFile(const std::string& path) {}
    virtual bool createDirectory(const std::string& path) { return false; }    // with all parents
    virtual void removeDirectory(const std::string& path) {}                   // with all that is in it
    // All of it at once, whatever happens meanwhile. Nothing may be in the new folder.
    virtual bool moveDirectory(const std::string& path, const std::string& newPath) { return false; }
    // By name, without those that begin with a dot.
    virtual bool listFiles(const std::string& folder, std::vector<FileEntry>& entries) { return false; }
    virtual bool loadImage(const std::string& path, bool keepPixels, ScalingImage& image) { return false; }

    // Identity
    virtual std::string getGameID() const { return "Quorvane"; }
    virtual std::string getShortGameID() const { return "qv"; }
    virtual std::string getGameIDSuffix() const { return ""; }
    virtual int getGameType() const { return PaidGame; }
    virtual int getInitialGameType() const { return PaidGame; }    // the first that this installation had
    virtual void applyGameType() {}                                // reads the setting again
    std::string getGameTypeName() const { return gameTypeToString(getGameType()); }
    virtual std::string getVersion() const { return "2.1.0"; }
    virtual std::string getRevision() const { return ""; }
    virtual std::string getPlatform() const { return "WIN32"; }
    virtual std::string getStore() const { return "QUORV"; }
    virtual std::string getUDID() const { return "win32"; }    // tells this machine from others
    virtual std::string getDeviceDesc() const { return "PC"; }
    virtual std::string getDeviceResolution() const { return ""; }    // "%dx%d" of the screen
    virtual std::string getRegion() const { return "en"; }            // from the locale's country, lower case
    virtual std::string getTimeZone() const { return "0"; }
    virtual std::vector<std::string> getPreferredLanguages() const { return {"EN"}; }
    virtual std::string getPushToken() const { return ""; }
    virtual std::string getAchievementID() const { return ""; }
    virtual void getExtraStatParams(std::string& text) const { text.clear(); }

    // Links, browser, mail, clipboard
    virtual std::string getQVLink() const { return ""; }
    virtual std::string getQMLink() const { return ""; }
    // The address or account behind "facebook", "twitter", "gift_market_link" or "review"; any other name stays.
    virtual std::string getLink(const std::string& name) const { return name; }
    bool hasReviewPage() const;                                                       // "review" among the services
    virtual std::string loadLinks(const std::string& keyPath) const { return ""; }    // of data/links.plist
    virtual void openURL(const std::string& url) {}                                   // web addresses only
    virtual bool canSendMail() const { return false; }
    virtual void sendMail(const std::string& address, const std::string& subject, const std::string& body) {}
    virtual std::string getClipboardText() { return ""; }
    virtual void setClipboardText(const std::string& text) {}

    // Window
    virtual bool hasFullscreenSupport() const { return true; }
    virtual bool isFullscreen() const { return false; }
    virtual void toggleFullscreen() {}                       // sends "e_change_window_mode" with the new state
    virtual bool hasGraphicsCard() const { return true; }    // else large pictures had better stand still

    // Abilities. Where they need a service that isn't set up, the answer is no.
    virtual bool isNetworkAvailable() const { return true; }
    virtual bool hasFacebookSupport() const;
    virtual bool hasTwitterSupport() const;
    virtual bool hasGooglePlusSupport() const { return false; }
    virtual bool hasNativeShareSupport() const { return false; }
    virtual bool hasSocialSupport() const;    // any of the four
    virtual SocialNetworkService* hasSocialNetwork() const { return nullptr; }
    virtual bool hasNews() const;    // of the game's makers
    virtual bool hasVideoAds() const { return false; }
    virtual bool hasVideoAvail() const { return true; }
    virtual bool hasNativeWaitIndicator() const { return true; }
    virtual bool hasLocalNotifications() const { return true; }
    virtual bool hasRemoteNotifications() const { return false; }
    virtual bool isRemoteNotificationsEnabled() const { return false; }
    virtual void setRemoteNotificationsEnabled(bool on) {}
    virtual void scheduleLocalNotification(const std::string& message, const std::string& confirm, int delaySeconds) {}
    virtual void cancelLocalNotifications() {}
    virtual bool playVideo(const std::string& path, VideoPlaybackDelegate* delegate, bool flag) { return false; }
    virtual void logAnalyticsEvent(const std::string& name, const std::string& value) {}
    // Logins happen in the system's browser, which comes back to an address of this machine: a new one each time.
    virtual std::string openLoginAddress() { return ""; }
    virtual void authorizeFacebook(LoginClient* client) {}
    virtual void authorizeTwitter(LoginClient* client) {}

    // Purchases. Answers come later, on the main thread
    virtual bool hasInApp() const;
    virtual bool hasInAppSupport() const;
    virtual bool hasBankScreen() const { return false; }
    virtual bool isProductListEmpty() { return true; }
    virtual void requestProducts(std::vector<StoreProduct>& products, std::function<void()> ready) {}    // their prices
    virtual bool buyProduct(const std::string& storeId, PurchaseCallback result) { return false; }
    virtual void finishPurchase(const std::string& storeId, const std::string& receipt) {}
    virtual void addPendingPurchase(const std::string& storeId, const std::string& receipt, PurchaseCallback result) {}
    virtual void retrievePurchases(std::vector<RestoredPurchase>& purchases, std::function<void(bool)> done)
    {
        done(false);
    }
    PurchaseCallback purchaseResultCallback;    // set by InAppManager, as is the next
    PurchaseCallback purchaseFinishedCallback;

    std::string query(const std::string& name) const;    // answer as text; "" for a name not in the table

protected:
    std::map<std::string, std::function<std::string()>> queries;

private:
    Published<Device> published{this};
};

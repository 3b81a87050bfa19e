#pragma once

#include "core/Published.h"
#include "core/SchedulerTime.h"
#include "goods/BonusPack.h"
#include "platform/http/ofxHttpUtils.h"

#include <string>

// Takes what the game server sends to the rest of the game.
class NetworkingDelegate
{
public:
    virtual ~NetworkingDelegate() = default;
    virtual void onConfigReceived(const std::string& text) = 0;    // "" when the server can't be reached
    virtual void onBannersReceived(const std::string& text) = 0;
};

// Speaks to the game's own server. Exists only where there is one.
class Networking : public ofxHttpEventListener, public TimerListener
{
public:
    explicit Networking(NetworkingDelegate& delegate) : delegate(delegate) {}

    // Tells the server which game asks: "udid=...&version=...". Also for those who ask on their own.
    static std::string buildCommonQuery();

    void startGame();
    void requestConfig();
    void requestReward();    // mana that the server has granted
    void setToken();         // for push notifications

    void onSuccess(const ofxHttpResponse& response) override;
    void onFailure(const ofxHttpResponse& response) override;
    void onTimer(double elapsedMs) override;    // hands the reward over

private:
    void request(const std::string& command, const std::string& fields = "");
    void receiveReward(const std::string& text);

    NetworkingDelegate& delegate;
    BonusPack rewardPack;    // as long as its box may show it
    Published<Networking> published{this};
};

std::string describeGame(const std::string& gameType);             // the common query, for a type told otherwise
std::string signServerQuery(const std::string& query);             // "&sig=..."
void sendSigned(ofxHttpForm form);                                 // its action is a query: "?cmd=..."
bool readServerTotal(const std::string& text, uint32_t& total);    // digits only

inline Networking* getNetworking()
{
    return Published<Networking>::get();
}

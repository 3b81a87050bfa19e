#pragma once

#include "core/IReload.h"
#include "core/Published.h"
#include "platform/http/ofxHttpUtils.h"

#include <cstddef>
#include <deque>
#include <string>

// What the player does, on its way to the game server: one request at a time, in order, each kept until the server has
// it. Exists only where there is a server.
class StatisticsManager : public ofxHttpEventListener, public IReload
{
public:
    static constexpr std::size_t mostRequests = 100;    // then the oldest is dropped

    StatisticsManager();    // with what could not be sent the last time
    ~StatisticsManager() override;

    void addEvent(const std::string& name, const std::string& value = "");
    void addRequest(const std::string& name, const std::string& value, ofxHttpForm form);    // with fields of its own
    void update(double elapsedMs);
    void onPause();    // the player leaves the window, perhaps for ever
    void onResume();

    void onSuccess(const ofxHttpResponse& response) override;
    void onFailure(const ofxHttpResponse& response) override;
    void reload() override;

private:
    void load();
    void save();
    void finishRequest(bool isDelivered);
    static void countSession();    // from coming to the window to leaving it

    std::deque<ofxHttpForm> requests;    // the oldest first
    std::string path;
    double msToWait = 0;
    bool isSending = false;
    bool isFirstSent = false;    // what is being sent still stands first
    bool isInBackground = false;
    bool isStored = false;    // some of what waits; it would be sent again after a crash
    Published<StatisticsManager> published{this};
};

inline StatisticsManager* getStatistics()
{
    return Published<StatisticsManager>::get();
}

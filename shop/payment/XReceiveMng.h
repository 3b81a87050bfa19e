#pragma once

#include "shop/payment/ServerPoll.h"

#include <cstdint>
#include <map>
#include <mutex>
#include <string>

// Asks the game server what this machine has paid for, and tells it which of that the player has got, until it has
// heard. Receipts that it hasn't confirmed yet survive in the file.
class XReceiveMng : public ServerPoll
{
public:
    explicit XReceiveMng(const std::string& path);
    ~XReceiveMng() override;
    void addPending(const std::string& productId, const std::string& receipt);
    void extendFastPoll(int seconds);    // somebody is paying

private:
    std::string getAddress() const override;
    int getPause() const override;
    void onSuccess(const ofxHttpResponse& response) override;
    void confirm(const std::map<std::string, std::string>& receipts);
    void updateAddress();
    void load(const std::string& file);
    void save();

    const std::string path;
    std::map<std::string, std::string> unconfirmed;    // product by receipt

    mutable std::mutex lock;    // for what the thread reads
    std::string address;
    int64_t fastUntil = 0;    // milliseconds of ofGetSystemTime, which doesn't follow the player's clock
};

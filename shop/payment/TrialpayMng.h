#pragma once

#include "shop/payment/ServerPoll.h"

// Asks the game server for the mana that the player has earned on the offer wall.
class TrialpayMng : public ServerPoll
{
public:
    TrialpayMng();
    ~TrialpayMng() override;
    void onSuccess(const ofxHttpResponse& response) override;
    void grantMana(int amount);

private:
    std::string getAddress() const override { return address; }
    int getPause() const override;

    const std::string address;
    int owed = 0;    // the reward box wasn't there yet
};

#pragma once

#include "core/EventDispatcher.h"
#include "core/JsonDocument.h"
#include "core/StringStringProperty.h"
#include "goods/ManaSale.h"

#include <string>

// Sells a locked game for mana and tells of it once in a while. It has no picture of its own: it answers "quest_unlock"
// with {"game": package}, and "promote_game" with the package's name.
//
// What is for sale stands in the episode's property "unlock_params":
// {"game": "quest_2", "sellMode": ["paid", "f2p"], "unlockMsg": "QUEST_2_OFFER"}, and if need be "promoMsg", "buyMsg",
// "bankMsg" and "promoDialog", the layout of the box that advertises it.
class UnlockGameWidget : public EventListener, public DialogDelegate, public StringStringProperty
{
public:
    UnlockGameWidget();

    bool onEvent(const Event& event) override;
    void dialogClosed(Dialog* dialog, DialogTag tag) override;    // that of the advertisement

    // What another kind of games does in its own way
    virtual void init() {}
    virtual std::string getUnlockParams(const std::string& game) const;
    virtual bool isUnlocked(const std::string& game) const;
    virtual std::string getGameKind(const std::string& game) const;
    virtual void unlockForMana(const std::string& game);
    virtual bool isKidsLocked(const JsonDocument& params) const;
    virtual void offerUnlock(const JsonDocument& params);

    int getUnlockPrice(const std::string& game) const;    // in mana

protected:
    void handleBuyRequest(const JsonDocument& request);

    std::string offeredGame;

private:
    bool matchesSellMode(const JsonDocument& params) const;
    void promote(const std::string& game);

    bool promoShown = false;    // the advertisement is open
    bool promoMode = false;     // and was accepted
    ManaSale sale;
};

#pragma once

#include "core/EventDispatcher.h"
#include "core/Published.h"
#include "ui/Dialog.h"

#include <cstdint>
#include <functional>
#include <string>

// Something that the player can have for mana.
struct ManaOffer
{
    uint32_t price = 0;
    std::string question = {};    // asked beside the price
    std::string yes = "MESSAGEBOX_YES", no = "MESSAGEBOX_NO";
    std::string noManaText = "ENOUGH_MANA";    // asks whether to go to the bank; may hold a %d for what is missing
    bool tellsPriceFirst = false;              // also to somebody who is short of mana
    bool goesOnAfterBank = false;              // the sale is made as soon as the player returns with enough
    std::function<bool()> isOpen = {};         // asked right before the mana is spent: is there still anything to sell
    std::function<void()> onPaid = {};         // the mana has been spent, once: hand over the goods
    std::function<void()> onClosed = {};       // the box has gone, whatever was chosen; comes before onPaid
};

// The shop, which knows where there is mana for nothing.
class FreeManaSource
{
public:
    virtual ~FreeManaSource() = default;
    virtual std::string findScreen() const = 0;    // "" when there is none right now, or it is shown already

private:
    Published<FreeManaSource> published{this};
};

// Asks, checks, charges and hands over. Who is short of mana is told so and led to the bank or, where there is none, to
// what earns some.
class ManaSale : public DialogDelegate, public EventListener
{
public:
    void offer(ManaOffer offer);
    bool charge(uint32_t price);    // for whoever has asked in a way of its own; false: the player has been told why
    void tellNoMana(uint32_t price) { refuse({.price = price}); }
    void dialogClosed(Dialog* dialog, DialogTag tag) override;
    bool onEvent(const Event& event) override;    // "event_bank_finished"

private:
    void refuse(ManaOffer offer);

    ManaOffer current;    // that the player is thinking about
};

/*
 * Sells one thing at a time for mana. The offer waits in current while its box is open, and
 * dialogClosed() tells by the tag which question was answered. A yes to buying pays and then calls
 * onPaid; too little mana leads to refuse(), which asks about the bank or free mana. An offer that
 * goes on after the bank is kept until the bank's event and settled in onEvent().
 */
#include "goods/ManaSale.h"

#include "core/Application.h"
#include "core/Device.h"
#include "core/LocalizedText.h"
#include "core/Strings.h"
#include "goods/CommodityMana.h"
#include "goods/CommodityManager.h"
#include "ui/JMessageBox.h"
#include "ui/Screens.h"

#include <utility>

namespace
{
constexpr DialogTag buyTag = 1, bankTag = 2, freeManaTag = 3;
const char* const bankFinished = "event_bank_finished";

// Both numbers are made signed before subtracting, because an unsigned difference would wrap when
// there is more mana than needed. A price of 50 with 20 in hand gives 30.
int getMissingMana(const ManaOffer& offer)
{
    const Commodity* const mana = findCommodity("mana");
    return static_cast<int>(offer.price) - static_cast<int>(mana ? mana->getAmount() : 0);
}

std::string getFreeMana()
{
    const FreeManaSource* const source = Published<FreeManaSource>::get();
    return source ? source->findScreen() : "";
}

// An emptied offer has no onPaid and counts as closed, so no mana is taken for it.
bool isOpen(const ManaOffer& offer)
{
    return offer.onPaid && (!offer.isOpen || offer.isOpen());
}

bool settle(const ManaOffer& offer)
{
    const bool isPaid = pay(offer.price);
    if (isPaid)
        offer.onPaid();
    return isPaid;
}
}

void ManaSale::offer(ManaOffer offer)
{
    // A new offer drops one that still waits for the bank. Otherwise the bank's event would settle
    // the new offer without the player's answer.
    EventDispatcher::instance().unsubscribe(bankFinished, this);
    if (!offer.tellsPriceFirst && !canPay(offer.price))
        return refuse(std::move(offer));

    current = std::move(offer);
    JMessageBox* const box = showMessageBox(this, buyTag, current.question, current.yes, current.no);
    if (box)
        box->setPrice(std::to_string(current.price));
}

bool ManaSale::charge(uint32_t price)
{
    const bool isPaid = pay(price);
    if (!isPaid)
        tellNoMana(price);
    return isPaid;
}

void ManaSale::refuse(ManaOffer offer)
{
    current = std::move(offer);
    if (Device::instance()->hasInAppSupport())
        showMessageBox(this, bankTag, formatString(localizedText(current.noManaText), getMissingMana(current)),
                       "MESSAGEBOX_YES", "MESSAGEBOX_NO");
    else if (!getFreeMana().empty())
        showMessageBox(this, freeManaTag, "SHOP_NO_MANA_GIFTS", "MESSAGEBOX_YES", "MESSAGEBOX_NO");
    else
        showMessageBox(this, 0, "SHOP_NO_MANA", "DISMISS");
}

void ManaSale::dialogClosed(Dialog* dialog, DialogTag tag)
{
    // current is emptied before any callback runs, so a callback can make a new offer. onClosed is
    // taken out as well, or it would run again when the box from refuse() closes.
    ManaOffer answered = std::exchange(current, {});
    if (const auto onClosed = std::exchange(answered.onClosed, nullptr))
        onClosed();

    if (getAnswer(dialog) != JMessageBox::LeftButton)
        return;
    if (tag == freeManaTag)
        changeLayout(getFreeMana(), "crossfade");
    else if (tag == bankTag)
    {
        if (answered.goesOnAfterBank)
        {
            // The offer is kept and the event subscribed to before the bank opens, so its end
            // cannot be missed.
            current = std::move(answered);
            EventDispatcher::instance().subscribe(bankFinished, this);
        }
        Application::instance()->handleCommand("show_bank", {"crossfade"});
    }
    else if (tag == buyTag && isOpen(answered) && !settle(answered))
        refuse(std::move(answered));    // there never was enough, or it has been spent meanwhile
}

bool ManaSale::onEvent(const Event&)
{
    // One visit to the bank gives one try. If the mana is still short, nothing is sold and no
    // further box appears.
    EventDispatcher::instance().unsubscribe(bankFinished, this);
    const ManaOffer offer = std::exchange(current, {});
    if (isOpen(offer))
        settle(offer);
    return false;
}

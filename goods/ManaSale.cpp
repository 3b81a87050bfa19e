#include "goods/ManaSale.h"

#include "core/Device.h"
#include "goods/CommodityMana.h"
#include "ui/CommandHandler.h"
#include "ui/JMessageBox.h"

#include <utility>

namespace
{
constexpr DialogTag buyTag = 1, bankTag = 2;
}

void ManaSale::offer(ManaOffer offer)
{
    current = std::move(offer);
    if (!canPay(current.price))
        return tellNoMana(current.noManaText, current.leadsToBank);

    JMessageBox* const box =
        Application::instance()->showMessageBox(this, buyTag, current.question, "MESSAGEBOX_YES", "MESSAGEBOX_NO");
    if (box)
        box->setPrice(std::to_string(current.price));
}

void ManaSale::tellNoMana(const std::string& text, bool leadsToBank)
{
    if (leadsToBank && Device::instance()->hasInAppSupport())
        Application::instance()->showMessageBox(this, bankTag, text, "MESSAGEBOX_YES", "MESSAGEBOX_NO");
    else
        Application::instance()->showMessageBox(this, 0, "SHOP_NO_MANA", "MESSAGEBOX_CANCEL");
}

void ManaSale::dialogClosed(Dialog* dialog, DialogTag tag)
{
    const ManaOffer answered = std::exchange(current, {});
    if (answered.onClosed)
        answered.onClosed();

    const auto* box = dynamic_cast<JMessageBox*>(dialog);
    if (!box || box->getResult() != JMessageBox::LeftButton)
        return;
    if (tag == bankTag)
        dispatchCommand(Command("show_bank", {"crossfade"}, ""));
    else if (tag == buyTag && answered.onPaid && pay(answered.price))    // it may have been spent meanwhile
        answered.onPaid();
}

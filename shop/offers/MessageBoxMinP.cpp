/*
 * Presents a super offer on two pages and starts the purchase if the player accepts. Refusing on
 * the first page only turns to the second; secondPage records that and also decides whether
 * close() may do anything. The timer keeps the remaining time up to date with the end that
 * AutoOffers gives. An accepted purchase is noted in buy and carried out once the box has
 * disappeared.
 */
#include "shop/offers/MessageBoxMinP.h"

#include "core/Application.h"
#include "core/Clock.h"
#include "core/FormatTime.h"
#include "core/LocalizedText.h"
#include "core/SchedulerTime.h"
#include "core/Strings.h"
#include "shop/offers/AutoOffers.h"
#include "shop/offers/ProductMana.h"
#include "ui/widgets/Label.h"

#include <utility>

MessageBoxMinP::MessageBoxMinP(const std::string& layoutFile, const std::string& offerName,
                               const std::string& inAppName)
    : JMessageBox(layoutFile), offerName(offerName), inAppName(inAppName)
{
}

void MessageBoxMinP::willAppear()
{
    JMessageBox::willAppear();
    getScheduler()->schedule(this, 0.1f, -1);
    setButtonDelegate(this, true);
    timeLabel = findChildOf<Label>("time");
    showPage();
    // Called once by hand so that the label shows the time at once instead of waiting for the
    // first timer call.
    onTimer(0);
}

void MessageBoxMinP::showPage()
{
    for (const char* part : {"redtape", "content_red"})
        setChildVisible(part, secondPage);
    for (const char* part : {"bluetape", "content_blue"})
        setChildVisible(part, !secondPage);
    setChildText(*this, "text_close_button", true,
                 secondPage ? "MESSAGEBOX_NO2_SUPER_OFFER" : "MESSAGEBOX_NO_SUPER_OFFER");
    setChildText(*this, "text_name", true, secondPage ? "MESSAGEBOX_MINP_NAME_2" : "MESSAGEBOX_MINP_NAME_1");
    if (secondPage)
        return;

    // The new amount is the product's pack plus its bonus pack: 500 and 250 show as 750. The old
    // one, below, is the pack of the product that the player had chosen first.
    const std::string mana =
        std::to_string(getPackMana(findPackName(inAppName)) + getPackMana(findPackName(inAppName, "bonus")));
    setChildText(*this, "mana_new", false, mana);
    setChildText(*this, "text_info", false, formatString(localizedText("MESSAGEBOX_MINP_INFO_1"), mana));
    setChildText(*this, "mana_old", false, std::to_string(getPackMana(findPackName(offerName))));
}

void MessageBoxMinP::onTimer(double)
{
    if (!timeLabel)
        return;
    const int64_t remaining = getAutoOffers()->getOfferEndTime(inAppName) - currentTime();
    timeLabel->setText(false, formatTime(remaining, timeLabel->getTextColor()));
    if (remaining <= 0)
        close();
}

void MessageBoxMinP::dismiss()
{
    secondPage ? JMessageBox::dismiss() : turnPage();
}

void MessageBoxMinP::turnPage()
{
    secondPage = true;
    showPage();
}

void MessageBoxMinP::buttonClicked(JButton* button)
{
    // A box that is already closing ignores further clicks, so buy can't change any more.
    if (closing || !button || button->getName() == "area_update_button")
        return;
    if (button->getName() == "close_button" && !secondPage)
        return turnPage();
    buy = button->getName() == "ok_button";
    // Needed even when ok_button is pressed on the first page, as close() does nothing until this
    // is set.
    secondPage = true;
    JMessageBox::buttonClicked(button);    // keeps the result
    close();
}

void MessageBoxMinP::close()
{
    if (!secondPage)
        return;
    JMessageBox::close();
    // Cancelled only once the base class has really begun to close; otherwise the countdown has to
    // go on.
    if (closing)
        getScheduler()->cancel(this);
}

void MessageBoxMinP::didDisappear()
{
    JMessageBox::didDisappear();
    // Reset while it is read, so one acceptance sends the command only once.
    if (std::exchange(buy, false))
        Application::instance()->handleCommand("buy_energy", {inAppName});
}

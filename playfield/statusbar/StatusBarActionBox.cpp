#include "playfield/statusbar/StatusBarActionBox.h"

#include "core/Clock.h"
#include "core/FormatTime.h"
#include "core/LocalizedText.h"
#include "core/Strings.h"
#include "shop/offers/AutoAction.h"
#include "shop/offers/AutoOffers.h"
#include "ui/widgets/Label.h"

void StatusBarActionBox::willAppear()
{
    Widget::willAppear();
    refreshTime = 0;
    refresh();
}

void StatusBarActionBox::update(double elapsedMs)
{
    Widget::update(elapsedMs);
    refresh();
}

void StatusBarActionBox::refresh()
{
    const int64_t now = currentTime();
    auto* const timer = now == refreshTime ? nullptr : findChildOf<Label>("timer");
    if (!timer)
        return;
    refreshTime = now;

    int64_t left = getAutoOffers()->getTimeLeft();
    if (left <= 0)
        left = getOfferTimeLeft();
    setVisible(left > 0);
    if (left > 0)
        timer->setText(false, formatString(localizedText(getPropertyOr(this, "alias", "%s")),
                                           formatTime(left, timer->getTextColor(), true)));
}

/*
 * Presents the log's unshown news one at a time. Events only set flags or let go of the current
 * piece; update does the rest, counting down until the piece is marked as shown and starting the
 * next when nothing stands in the way.
 */
#include "progression/notifications/NotificationWidget.h"

#include "goods/NotificationMng.h"
#include "media/sound/SoundManager.h"
#include "ui/Screens.h"
#include "ui/widgets/JButton.h"
#include "ui/widgets/Label.h"

void NotificationWidget::willAppear()
{
    Widget::willAppear();
    hearWhileShown({"event_achievement_animation_end", "e_notification_can_show", "e_dialog_show", "e_dialog_hide"});
    // Dialog events are missed while the widget is away, so an old flag could block the news for
    // good.
    canShow = isDialogOpen = false;
}

void NotificationWidget::didDisappear()
{
    setIcon("");
    // A piece let go before its time was up is still unmarked in the log and so comes again.
    current = nullptr;
    Widget::didDisappear();
}

bool NotificationWidget::onEvent(const Event& event)
{
    if (event.name == "e_notification_can_show")
        canShow = true;
    else if (event.name == "event_achievement_animation_end")
    {
        setIcon("");
        current = nullptr;
    }
    else
        isDialogOpen = event.name == "e_dialog_show";
    return false;
}

void NotificationWidget::update(double elapsedMs)
{
    Widget::update(elapsedMs);
    NotificationMng* const log = getNotifications();
    if (!log)
        return;

    // Marking does not free the place: current stays until the animation ends, and the countdown,
    // now at or below 0, keeps it from being marked twice.
    if (current && msUntilSeen > 0 && isOnScreen())    // else the player looks at the next screen
    {
        msUntilSeen -= elapsedMs;
        if (msUntilSeen <= 0)
            log->markShown(current);
    }
    if (isFree())
        if (NotificationInfo* const next = log->getFirstUnshown())
            show(*next);
}

bool NotificationWidget::isFree() const
{
    return canShow && !current && !isDialogOpen && isPlayerFree();
}

void NotificationWidget::show(NotificationInfo& news)
{
    current = &news;
    msUntilSeen = 500;

    if (auto* clicker = findChildOf<JButton>("clicker"))
    {
        // The button serves one piece after another; without this a click would also run the
        // commands of earlier ones.
        clicker->clearCommands();
        if (!news.clickCommand.empty())
            clicker->addCommand(news.clickCommand, news.clickParam, news.clickHandler);
    }
    setChildText(*this, "msg", false, news.getText());
    setIcon(news.icon);

    std::vector<std::string> command = {"play"};
    // The event points at a local variable, so listeners must read it during the call.
    sendEvent("show_achi", this, &command);
    playSoundIfEnabled("notification_appear");
}

void NotificationWidget::setIcon(const std::string& path)
{
    if (auto* icon = findChildOf<JImage>("icon"))
    {
        icon->setImagePath(path);
        icon->setVisible(icon->getImage());
    }
}

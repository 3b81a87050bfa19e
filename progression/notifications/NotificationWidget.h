#pragma once

#include "core/EventDispatcher.h"
#include "ui/Widget.h"

class NotificationInfo;

// "Notification": tells the player the latest news, one piece after another, while no dialog is open. Its layout has a
// button "clicker", the text "msg" and the picture "icon", lets the news begin with "e_notification_can_show", shows
// each on "show_achi", and is ready for the next one with "event_achievement_animation_end".
class NotificationWidget : public Widget, public EventListener
{
public:
    using Widget::Widget;

    void willAppear() override;
    void didDisappear() override;
    void update(double elapsedMs) override;
    bool onEvent(const Event& event) override;

private:
    bool isFree() const;
    void show(NotificationInfo& news);
    void setIcon(const std::string& path);

    NotificationInfo* current = nullptr;    // one of the log's
    double msUntilSeen = 0;                 // above 0: not for long enough yet
    bool canShow = false;
    bool isDialogOpen = false;
};

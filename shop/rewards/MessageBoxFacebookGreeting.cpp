#include "shop/rewards/MessageBoxFacebookGreeting.h"

#include "core/EventDispatcher.h"
#include "online/social/SocialHandler.h"

#include <functional>

MessageBoxFacebookGreeting::MessageBoxFacebookGreeting(const std::string& layoutFile)
    : JMessageBox(layoutFile.empty() ? "message_box/message_box_connect_facebook.xml" : layoutFile)
{
}

void MessageBoxFacebookGreeting::willAppear()
{
    JMessageBox::willAppear();
    for (const char* name : {"connect_facebook", "connect_googleplus", "close_button"})
        if (auto* const button = findChildOf<JButton>(name))
            button->delegate = this;
}

void MessageBoxFacebookGreeting::connectFacebook()
{
    connectSocialNetwork("facebook",
                         [box = WidgetPointer<MessageBoxFacebookGreeting>(this)](const auto&, bool, const auto&)
                         {
                             if (box)
                                 box->close();
                         });
}

void MessageBoxFacebookGreeting::buttonClicked(JButton* button)
{
    const std::string name = button ? button->getName() : "";
    if (name == "connect_facebook")
        connectFacebook();
    else if (name == "connect_googleplus")
    {
        std::function<void()> ended = [box = WidgetPointer<MessageBoxFacebookGreeting>(this)]
        {
            if (box)
                box->close();
        };
        sendEvent("event_gamecenter_connect", nullptr, &ended);
    }
    else if (name == "close_button")
        close();
    JMessageBox::buttonClicked(button);
}

void MessageBoxFacebookGreeting::dialogClosed(Dialog* dialog, DialogTag)
{
    if (dialog == this && result == LeftButton)
        connectFacebook();
}

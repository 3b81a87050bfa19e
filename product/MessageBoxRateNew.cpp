/*
 * Runs the box that asks for stars and sends the player on by the answer. Clicks arrive in
 * buttonClicked(), which changes the rating or acts on it, and showRating() then redraws the
 * stars. A low rating opens a second box, whose "complain" button reports to this same object, so
 * both boxes share complain().
 */
#include "product/MessageBoxRateNew.h"

#include "core/Application.h"
#include "core/Services.h"
#include "core/Strings.h"
#include "online/server/SupportPage.h"
#include "ui/CommandHandler.h"
#include "ui/Screens.h"

namespace
{
constexpr int maxRating = 5;
constexpr int goodRating = 4;
}

MessageBoxRateNew::MessageBoxRateNew() : JMessageBox("message_box/message_box_rate_new.xml") {}
MessageBoxRateNew::~MessageBoxRateNew() = default;

// Both pages are needed before asking, since 4 or 5 stars lead to one and 1 to 3 to the other.
bool MessageBoxRateNew::canBeAnswered()
{
    return hasSupportPage() && !getService("review").empty();
}

void MessageBoxRateNew::willAppear()
{
    // The box can be shown again, so the stars of the last time are cleared before they are drawn.
    rating = 0;
    JMessageBox::willAppear();
    showRating();
    setButtonDelegate(this, true);
}

void MessageBoxRateNew::showRating()
{
    for (int i = 1; i <= maxRating; ++i)
        if (Widget* const star = findChild("star" + intToString(i), true))
        {
            star->setChildVisible("star_full", i <= rating);
            star->setChildVisible("star_empty", i > rating);
        }
    setChildVisible("gray", rating == 0);
    setChildVisible("red", rating > 0);
}

void MessageBoxRateNew::buttonClicked(JButton* button)
{
    const std::string& name = button->getName();
    if (name == "rate")
        rate();
    else if (name == "close")
        dismiss();
    else if (name == "complain")
        complain();
    else if (name.starts_with("star"))
        rating = ofToInt(name.substr(4));
    showRating();
}

void MessageBoxRateNew::rate()
{
    if (rating == 0)
    {
        dispatchCommand({"play", {""}, "blink"});    // here they are, the stars
        return;
    }
    if (rating >= goodRating)
        Application::instance()->handleCommand("rate_game", {""});
    else
    {
        // Held in a member, because the box stays open after this method returns.
        complaintBox = std::make_unique<JMessageBox>("message_box/message_box_rate2_new.xml");
        fillMessageBox(complaintBox.get(), this, 0, "", "", "");
    }
    close();
}

void MessageBoxRateNew::complain()
{
    openSupportPage();
    if (complaintBox)
        complaintBox->dismiss();    // and not by an answer, which would open the page again
}

void MessageBoxRateNew::dialogShown(Dialog* dialog, DialogTag)
{
    if (auto* const button = dialog->findChildOf<JButton>("complain"))
        button->delegate = this;
}

void MessageBoxRateNew::dialogClosed(Dialog*, DialogTag)
{
    // An answer other than Closed leads to the support page. The pointer is set, as only the box
    // from rate() gets this object as its delegate.
    if (complaintBox->getResult() != Closed)
        openSupportPage();
}

/*
 * Offers hints from the stock of one commodity. A click only asks for a hint, and the stock goes
 * down when the event that reports its use arrives, so a request that leads to none costs nothing.
 * With an empty or unknown stock the click opens a question instead.
 */
#include "hog/panel/HOGHintController.h"

#include "core/Application.h"
#include "core/Strings.h"
#include "core/Xml.h"
#include "goods/CommodityManager.h"
#include "ui/JMessageBox.h"
#include "ui/Screens.h"
#include "ui/text/SimpleMessageQueue.h"
#include "ui/widgets/Label.h"

static constexpr DialogTag shopTag = 1;

void HOGHintController::loadFromXml(const std::string& basePath, const TiXmlElement* element)
{
    Widget::loadFromXml(basePath, element);
    // Looked up until found; loading again keeps the commodity that is already set.
    if (!commodity)
        commodity = findCommodity(getXmlAttribute(element, "commodity", "hog_hint"));
}

void HOGHintController::willAppear()
{
    Widget::willAppear();
    if (auto* button = findChildOf<JButton>("btn"))
        button->delegate = this;
    updateCount();
    EventDispatcher::instance().subscribe("e_hog_on_hint_used", this);
}

void HOGHintController::willDisappear()
{
    // Ends the subscription made in willAppear. If it stayed, a hidden controller would go on
    // spending hints.
    EventDispatcher::instance().unsubscribeAll(this);
    Widget::willDisappear();
}

void HOGHintController::updateCount()
{
    if (commodity)
        setChildText(*this, "count", false, unsignedToString(commodity->getAmount()));
}

void HOGHintController::buttonClicked(JButton*)
{
    if (commodity && commodity->getAmount() > 0)
        sendEvent("e_hog_show_hint", this);
    else
        showMessageBox(this, shopTag, "HOG_NO_TIPS", "MESSAGEBOX_YES", "MESSAGEBOX_NO");
}

void HOGHintController::dialogClosed(Dialog* dialog, DialogTag)
{
    // Any answer but the left button leaves the player on this screen.
    if (getAnswer(dialog) != JMessageBox::LeftButton)
        return;
    if (commodity)    // the shop shows it first
        getMessageQueue()->addMessage("shop_item_" + commodity->info.name, R"({"cmd":"show_icon"})");
    Application::instance()->handleCommand("layout", {"Shop", "crossfade"});
}

bool HOGHintController::onEvent(const Event&)
{
    if (commodity)
        commodity->spend(1);
    updateCount();
    return false;
}

/*
 * Starts what the menu needs whenever it appears and turns clicks into events. Appearing asks the
 * server for a reward, tries to make a shop offer and then announces the menu. The flag for the
 * offer is shared by all instances, the one for preparing the playfield belongs to a single menu.
 * Clicks are looked up by button name in a table, after which "play" and "update" do something
 * more.
 */
#include "screens/menus/LayoutMainMenu.h"

#include "core/Application.h"
#include "core/Config.h"
#include "core/Device.h"
#include "core/EventDispatcher.h"
#include "online/server/Networking.h"
#include "shop/offers/AutoOffers.h"
#include "shop/offers/MessageBoxShowInAppBonus.h"
#include "ui/Screens.h"

#include <map>
#include <string>
#include <utility>
#include <vector>

void LayoutMainMenu::willAppear()
{
    Layout::willAppear();
    setButtonDelegate(this, true);
    if (Networking* const server = getNetworking())
        server->requestReward();
    makeOffer();
    sendEvent("event_main_menu_didappear", this);
}

// At most once while the program runs
void LayoutMainMenu::makeOffer()
{
    static bool isMade = false;
    if (isMade || !Device::instance()->hasInAppSupport())
        return;
    // When neither offer is made the flag stays false, so the next appearance tries again.
    isMade = getAutoOffers()->reshowLowManaOffer();
    if (isMade || !shouldShowInAppBonusBox())
        return;
    isMade = true;
    offerBox = std::make_unique<MessageBoxShowInAppBonus>();
    fillMessageBox(offerBox.get(), nullptr, 0, "", "", "");
}

// The playfield gets ready while the pointer is on its way to the button. Earlier it would only take memory.
bool LayoutMainMenu::mouseMoved(const ofPoint& point)
{
    // The exchange yields the old value, so the command goes out with the first move and later
    // moves are just passed on.
    if (!std::exchange(preparesPlayfield, true))
        Application::instance()->handleCommand("preload", {"Groups"});
    return Layout::mouseMoved(point);
}

void LayoutMainMenu::buttonClicked(JButton* button)
{
    static const std::map<std::string, std::string> events = {
        {"play", "event_play_click"},
        {"universe", "event_quorv_universe_click"},
        {"facebook", "event_facebook_click"},
        {"twitter", "event_twitter_click"},
        {"googleplus", "event_googleplus_click"},
        {"exit", "event_application_exit"},
    };

    const std::string& clicked = button->getName();
    if (const auto event = events.find(clicked); event != events.end())
        sendEvent(event->second, this);
    // "play" sends two events, event_play_click from the table and then "collapse". "update" has
    // no entry in the table and sends none.
    if (clicked == "play")
    {
        std::vector<std::string> command = {"play"};    // for the animation that leads out of the menu
        sendEvent("collapse", this, &command);
    }
    else if (clicked == "update")
    {
        const std::string address = config().getString("social_net_update_url");
        if (!address.empty())
            Device::instance()->openURL(address);
    }
}

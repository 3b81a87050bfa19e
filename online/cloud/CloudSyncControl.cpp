#include "online/cloud/CloudSyncControl.h"

#include "core/Config.h"
#include "core/Device.h"
#include "game/state/GameFlow.h"
#include "online/cloud/CloudManager.h"

#include <cmath>
#include <map>
#include <string>

void CloudSyncControl::willAppear()
{
    Widget::willAppear();
    button = findChildOf<JButton>("cloud");
    if (button)
        button->delegate = this;
    hearWhileShown({"event_config_file_update"});
    updateBadge();
}

bool CloudSyncControl::onEvent(const Event&)
{
    updateBadge();
    return false;
}

// From when on the player has something worth keeping.
void CloudSyncControl::updateBadge()
{
    setVisible(getCloud() && config().getBool("social_net_cloud_enabled"));

    const std::map<std::string, int> thresholds = {{"Quorvane", 4}, {"Quorvmire", 2}, {"Quorvlund", 5}};
    const auto threshold = thresholds.find(Device::instance()->getGameID());
    const bool hasFinds =
        threshold == thresholds.end() || (gameFlow() && gameFlow()->countOpenedElements().opened > threshold->second);
    setChildVisible("badge", hasFinds && config().getBool("social_net_cloud_blink"));
}

// The button breathes while something is on the way.
void CloudSyncControl::update(double elapsedMs)
{
    Widget::update(elapsedMs);
    const CloudManager* const cloud = getCloud();
    const bool isBusy = cloud && cloud->isBusy();
    if (!button || (!isBusy && msOnTheWay == 0))
        return;
    msOnTheWay = isBusy ? msOnTheWay + elapsedMs : 0;
    button->setAlpha(0.7f + 0.3f * static_cast<float>(std::cos(msOnTheWay / 250)));
}

void CloudSyncControl::buttonClicked(JButton*)
{
    config().setBool("social_net_cloud_blink", false);
    updateBadge();
    getCloud()->onCloudButton();
}

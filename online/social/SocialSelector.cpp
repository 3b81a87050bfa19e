/*
 * Lets the player pick networks for sharing. Each check sets its own visibility and first state
 * when it appears, and the selector works only with the visible ones: it lines them up, switches
 * them on and reports which are on. findChecks() looks at the children anew each time, so nothing
 * has to be kept in step.
 */
#include "online/social/SocialSelector.h"

#include "core/Xml.h"
#include "online/social/SocialHandler.h"

void SocialCheck::loadFromXml(const std::string& basePath, const TiXmlElement* element)
{
    JButton::loadFromXml(basePath, element);
    // The present value is handed over as the default for a missing attribute.
    network = getXmlAttribute(element, "social_id", network);
}

void SocialCheck::willAppear()
{
    JButton::willAppear();
    setVisible(createSocialHandler(network) != nullptr);
    switchOn(isSocialNetworkLoggedIn(network));
}

void SocialCheck::performClick()
{
    // The state changes before the base class handles the click, so whoever hears of the click
    // finds the new state.
    switchOn(!isOn());
    JButton::performClick();
}

std::vector<SocialCheck*> SocialSelector::findChecks() const
{
    std::vector<SocialCheck*> checks;
    for (Widget* const child : getChildren())
    {
        auto* const check = dynamic_cast<SocialCheck*>(child);
        if (check && check->isVisible())
            checks.push_back(check);
    }
    return checks;
}

void SocialSelector::willAppear()
{
    // The base call comes first, as the layout below depends on which checks are visible.
    Widget::willAppear();
    float width = 0;
    for (const SocialCheck* check : findChecks())
        width += check->getRect().width;
    // Two checks of 50 in a selector of 300 start at (300 - 100) / 2 = 100, and the second stands
    // at 150.
    float x = (getRect().width - width) / 2;
    for (SocialCheck* const check : findChecks())
    {
        check->setPositionXY(x, check->getPosition().y);
        x += check->getRect().width;
    }
}

void SocialSelector::choose(const std::string& network)
{
    // This only switches on: a check that is on already stays on whatever the network.
    for (SocialCheck* const check : findChecks())
        check->switchOn(check->isOn() || network.empty() || check->getNetwork() == network);
}

std::vector<std::string> SocialSelector::getChosen() const
{
    std::vector<std::string> networks;
    for (const SocialCheck* check : findChecks())
    {
        if (check->isOn())
            networks.push_back(check->getNetwork());
    }
    return networks;
}

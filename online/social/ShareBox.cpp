/*
 * A box that asks where to share and calls back for each chosen network. ask() keeps the offer,
 * dialogShown() fills the box from it, update() ties the left button to the choice, and
 * dialogClosed() carries the offer out.
 */
#include "online/social/ShareBox.h"

#include "online/social/SocialSelector.h"
#include "ui/Screens.h"

#include <utility>

void ShareBox::ask(Offer newOffer)
{
    // dialogShown() reads the offer, so it is stored before the box is filled.
    offer = std::move(newOffer);
    fillMessageBox(this, this, 0, "", "MESSAGEBOX_YES", "MESSAGEBOX_NO");
}

// There is nothing to agree to as long as every network is off.
void ShareBox::update(double elapsedMs)
{
    // Without a selector the button is left as it is, and dialogClosed() then shares nowhere but
    // still calls closed().
    const auto* const networks = findChildOf<SocialSelector>("sharing");
    if (networks && leftButton)
        leftButton->setEnabled(!networks->getChosen().empty());
    JMessageBox::update(elapsedMs);
}

void ShareBox::dialogShown(Dialog*, DialogTag)
{
    auto* const networks = findChildOf<SocialSelector>("sharing");
    if (networks && offer.preset)
        networks->choose(*offer.preset);
    offer.show();
}

void ShareBox::dialogClosed(Dialog*, DialogTag)
{
    const Offer made = offer;    // what follows may ask for something else
    const auto* const networks = findChildOf<SocialSelector>("sharing");
    if (getResult() == LeftButton && networks)
    {
        for (const std::string& network : networks->getChosen())
            made.share(network);
    }
    made.closed();
}

#pragma once

#include "ui/JMessageBox.h"

#include <functional>
#include <optional>
#include <string>

// Asks at which networks something is to be shown: the SocialSelector "sharing" offers them.
class ShareBox : public JMessageBox, public DialogDelegate
{
public:
    struct Offer
    {
        std::optional<std::string> preset = std::nullopt;    // on, as are those the player is logged in to; "": all
        std::function<void()> show;                          // puts what is shared into the box
        std::function<void(const std::string& network)> share;    // for each network that is chosen
        std::function<void()> closed = [] {};                     // after it, or when the player would rather not
    };

    using JMessageBox::JMessageBox;
    void ask(Offer newOffer);

    void update(double elapsedMs) override;
    void dialogShown(Dialog* dialog, DialogTag tag) override;
    void dialogClosed(Dialog* dialog, DialogTag tag) override;

private:
    Offer offer;
};

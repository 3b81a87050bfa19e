#pragma once

#include "ui/Dialog.h"

#include <string>

// Offers the player to wake an element that is still locked by time, for mana. The more were woken, the more it costs.
class GhostOffer : public DialogDelegate
{
public:
    void offer(const std::string& elementName);    // of the current game; nothing for an unknown one
    void dialogClosed(Dialog* dialog, DialogTag tag) override;

private:
    std::string element;    // that the player is thinking about
    int price = 0;
};

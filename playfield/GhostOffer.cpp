/*
 * Offers a ghost element in a box with yes and no, and unlocks it on yes. The name and the price
 * are kept from the offer to the answer, so the player pays what was shown.
 */
#include "playfield/GhostOffer.h"

#include "core/Config.h"
#include "core/LocalizedText.h"
#include "core/Strings.h"
#include "game/state/GameFlow.h"
#include "ui/JMessageBox.h"
#include "ui/Screens.h"

static int getPrice(const Config& config)
{
    // The factor is 1 for a count of 0 or 1, 2 for 2 or 3, 3 for 4 or 5, and 5 from 6 on.
    const uint32_t woken = config.getInt("ghost_element_unlocks_count");
    const int factor = woken < 6 ? static_cast<int>(woken / 2) + 1 : 5;
    return static_cast<int>(config.getInt("price_ghost_elem")) * factor;
}

void GhostOffer::offer(const std::string& elementName)
{
    const Game* game = gameFlow()->getCurrentGame();
    // No offer without a game, or when it has the element already.
    if (!game || !game->getElement(elementName))
        return;

    element = elementName;
    price = getPrice(config());
    const std::string question =
        formatString(localizedText("MESSAGEBOX_GHOST_ELEMENT_BUY"), localizedText(elementName));
    if (JMessageBox* box = showMessageBox(this, 0, question, "MESSAGEBOX_YES", "MESSAGEBOX_NO"))
        box->setPrice(intToString(price));
}

void GhostOffer::dialogClosed(Dialog* dialog, DialogTag)
{
    if (getAnswer(dialog) == JMessageBox::LeftButton)
        gameFlow()->goods.unlockGhostElement(element, price);
}

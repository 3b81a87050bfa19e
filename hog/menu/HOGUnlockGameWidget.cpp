/*
 * Offers to unlock a hidden game and shows what the player still has to find for it. A request
 * arrives as an event with JSON data and goes to handleBuyRequest(); the overrides below answer
 * for these games. When an offer is made, offerUnlock() keeps the game's id as a property and
 * opens a message box with a tag of its own, and dialogShown() uses both to fill that box.
 */
#include "hog/menu/HOGUnlockGameWidget.h"

#include "core/LocalizedText.h"
#include "game/OpenedElementsManager.h"
#include "game/widgets/ElementImage.h"
#include "hog/model/HOGGameMng.h"
#include "ui/JMessageBox.h"
#include "ui/Screens.h"

namespace
{
// dialogShown() knows its own box by this tag and leaves others alone.
constexpr DialogTag unlockTag = 2;

HOGGame* findGame(const std::string& id)
{
    return getHOGGames()->getGame(id);
}

std::unique_ptr<Widget> makeRow(const std::vector<std::string>& elements)
{
    auto row = std::make_unique<Widget>("center");
    float x = 0;
    for (const std::string& element : elements)
    {
        auto icon = std::make_unique<ElementImage>(element);
        icon->willAppear();
        icon->didAppear();
        icon->setPositionXY(x, 0);
        // A tenth of the width is left as a gap: after an icon 50 wide, the next one starts at 55.
        x += icon->getBounds().width * 1.1f;
        row->adopt(std::move(icon), 0);
    }
    row->willAppear();
    row->didAppear();
    return row;
}
}

void HOGUnlockGameWidget::init()
{
    EventDispatcher::instance().subscribe("e_buy_hog_game", this);
}

bool HOGUnlockGameWidget::onEvent(const Event& event)
{
    // An event whose data isn't a JSON document gives null here and is passed over.
    if (const auto* request = event.data.as<JsonDocument>(); request && event.name == "e_buy_hog_game")
        handleBuyRequest(*request);
    return false;
}

std::string HOGUnlockGameWidget::getUnlockParams(const std::string& game) const
{
    return getPropertyOr(findGame(game), "unlock_params", "");
}

bool HOGUnlockGameWidget::isUnlocked(const std::string& game) const
{
    const HOGGame* found = findGame(game);
    return found && found->isUnlocked();
}

void HOGUnlockGameWidget::unlockForMana(const std::string& game)
{
    if (HOGGame* found = findGame(game))
    {
        // The new state is set before saving, so that it is what gets saved. An unknown id changes
        // nothing.
        found->setUnlocked(true);
        found->save();
    }
}

bool HOGUnlockGameWidget::isKidsLocked(const JsonDocument& params) const
{
    const HOGGame* game = findGame(params.child("game").asString());
    return game && game->isHiddenByKidsSafe();
}

void HOGUnlockGameWidget::offerUnlock(const JsonDocument& params)
{
    const std::string game = params.child("game").asString();
    // A game that is already open needs no offer.
    if (isUnlocked(game))
        return;
    offeredGame = game;
    set("game_id", game);
    showMessageBoxOfType("/message_box/message_box_hog_need_to_create.xml", this, unlockTag,
                         localizedText(params.child("unlockMsg").asString()), "MESSAGEBOX_CONTINUE");
}

void HOGUnlockGameWidget::dialogShown(Dialog* dialog, DialogTag tag)
{
    if (dialog && tag == unlockTag)
        fillHOGUnlockDialog(getPropertyOr(this, "game_id", ""), *dialog);
}

void fillHOGUnlockDialog(const std::string& id, Dialog& box)
{
    const HOGGame* game = findGame(id);
    Widget* container = box.findChild("elements_containter", true);
    if (!game || !container)
        return;

    const auto& opened = getOpenedElements()->getElements();
    // This is a copy, as the found elements are struck from it while the game must keep its full
    // list.
    std::vector<std::string> missing = game->unlockElements;
    std::erase_if(missing, [&](const std::string& element) { return opened.contains(element); });
    // The box may be filled more than once, so an earlier row has to go or two would lie on top of
    // each other.
    if (Widget* former = container->findChild("center"))
    {
        former->ownedByParent = true;
        container->removeChild(former);
    }
    Widget* row = container->adopt(makeRow(missing), 0);
    // The row is centred by its own width: 100 in a container of 500 starts at 200. A row wider
    // than the container starts left of it.
    row->setPositionXY((container->getBounds().width - row->getBounds().width) / 2, 0);

    const std::string view = getPropertyOr(game, "info_bkg", "");
    if (!view.empty())
        setChildImage(box, "level_picture", view);
}

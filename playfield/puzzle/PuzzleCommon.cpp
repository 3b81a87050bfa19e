#include "playfield/puzzle/PuzzleCommon.h"

#include "game/state/GameFlow.h"
#include "online/promo/FullscreenPromoOperator.h"
#include "ui/Screens.h"
#include "ui/text/SimpleMessageQueue.h"
#include "ui/widgets/JImage.h"

namespace
{
constexpr DialogTag refusalTag = 0, winTag = 1;
const char* const shownKey = "showWinDlg";

Game* getCurrentGame()
{
    return gameFlow()->getCurrentGame();
}

std::string getEpisodeProperty(const std::string& key)
{
    const Game* game = getCurrentGame();
    return getPropertyOr(game ? game->getEpisode() : nullptr, key, "");
}
}

PuzzleCommon::~PuzzleCommon() = default;

// The wanted element

void PuzzleCommon::readTarget()
{
    targetElement = getEpisodeProperty("targetElement");
}

void PuzzleCommon::leaveTarget() const
{
    SimpleMessageQueue& messages = *getMessageQueue();
    messages.clearMessages("k_puz_help_target_ele");
    messages.addMessage("k_puz_help_target_ele", targetElement);
}

// The puzzle is solved

bool PuzzleCommon::needsWinBox() const
{
    const Game* game = getCurrentGame();
    return game && game->completed && getPropertyOr(game, shownKey, "") != "1";
}

void PuzzleCommon::showWinBox()
{
    if (!winBox)
        winBox = std::make_unique<JMessageBox>("message_box/msg_box_puzzle_win.xml");
    Game& game = *getCurrentGame();
    game.set(shownKey, "1");
    game.save();
    fillMessageBox(winBox.get(), this, winTag, getEpisodeProperty("winMsg"), "CONTINUE", "");
}

void PuzzleCommon::dialogShown(Dialog* dialog, DialogTag tag)
{
    if (dialog && tag == winTag)
        addWinIcon(*dialog);
}

void PuzzleCommon::dialogClosed(Dialog* dialog, DialogTag tag)
{
    FullscreenPromoOperator* const promotions = FullscreenPromoOperator::instance();
    if (dialog && tag == winTag && promotions)
        promotions->show();
}

void PuzzleCommon::addWinIcon(Dialog& box)
{
    Widget* place = box.findChild("icon", true);
    const std::string path = getEpisodeProperty("winIcon");
    if (!place || path.empty())
        return;

    if (Widget* former = place->findChild("img", true))
        former->getParent()->removeChild(former);
    auto icon = std::make_unique<JImage>("img");
    icon->imagePath = path;
    icon->willAppear();
    icon->didAppear();
    place->adopt(std::move(icon), 0);
}

// The puzzle refuses a reaction

bool PuzzleCommon::showRefusal(const std::string& command, const std::vector<std::string>& parameters)
{
    if (command != "msg_box" || parameters.empty())
        return false;
    if (parameters[0] == "no_free_slot")
        showNoFreeSlotBox();
    else if (parameters[0] == "no_enough_ele")
        showNotEnoughElementsBox();
    return true;
}

void PuzzleCommon::showNoFreeSlotBox()
{
    showMessageBox(this, refusalTag, "PUZ_NO_FREE_SLOT_MSG", "CONTINUE");
}

void PuzzleCommon::showNotEnoughElementsBox()
{
    showMessageBox(this, refusalTag, "PUZ_NO_ENOUGH_ELE_MSG", "CONTINUE");
}

/*
 * Shows scores and locks of two games and carries out the commands of the menu's buttons.
 * Appearing and each unlock event lead to the same full refresh. A reset takes two steps:
 * askToReset remembers the game and asks, and dialogClosed resets and starts it if the answer is
 * yes. The name of the game is held in pendingGame in between.
 */
#include "screens/menus/MiniGamesMenu.h"

#include "core/Strings.h"
#include "game/state/GameFlow.h"
#include "ui/ChangeWidgetController.h"
#include "ui/JMessageBox.h"
#include "ui/Screens.h"
#include "ui/widgets/JButton.h"
#include "ui/widgets/Label.h"

#include <utility>

static constexpr const char* unlockedEvent = "e_game_unlocked";

void MiniGamesMenu::willAppear()
{
    Layout::willAppear();
    hearWhileShown({unlockedEvent});
    refresh();
}

bool MiniGamesMenu::onEvent(const Event&)
{
    refresh();
    return false;
}

void MiniGamesMenu::refresh()
{
    for (const auto& [package, score] :
         {std::pair{"rozevorez", "mt_score_value"}, std::pair{"dozovove", "bej_score_value"}})
    {
        const Game* const game = gameFlow()->getGame(package);
        if (!game)
            continue;
        setChildText(*this, score, false, groupDigits(game->getUserDataScore()));
        if (JButton* cover = findChildOf<JButton>("cover_" + std::string(package)))
            cover->enabled = game->isPlayable();
        Widget* const play = findChild("play_" + std::string(package), true);
        Widget* const locked = findChild("locked_" + std::string(package), true);
        // If a layout lacks one of the two widgets, the other is left as it is.
        if (!play || !locked)
            continue;
        play->setVisible(game->isPlayable());
        locked->setVisible(!game->isPlayable());
    }
    // The button for starting over is put away at every refresh, even if the player has just
    // brought it out.
    setChildVisible("btn_reset_mt", false);
}

// "back" without a history does nothing but still counts as handled, since the last branch returns
// true for "layout". Unknown names and commands without parameters return false.
bool MiniGamesMenu::handleCommand(const std::string& name, const std::vector<std::string>& params)
{
    if (params.empty())
        return false;

    ChangeWidgetController* const navigation = getNavigation();
    const std::string transition = params.size() > 1 ? params[1] : "";
    if (name == "layout" && params[0] != "back")
        navigation->changeLayout(params[0], transition);
    else if (name == "layout" && navigation->keepHistory)
        navigation->changeLayout(ChangeWidgetController::Back, transition);
    else if (name == "reset")
        askToReset(params[0]);
    else if (name == "play")
        changeLayout(params[0]);
    else
        return name == "layout";
    return true;
}

void MiniGamesMenu::askToReset(const std::string& widgetName)
{
    const Widget* const widget = findChild(widgetName, true);
    if (!widget)
        return;
    pendingGame = getPropertyOr(widget, "game", "");
    askBeforeDeleting(this, 0, getPropertyOr(widget, "msg", ""));
}

void MiniGamesMenu::dialogClosed(Dialog* dialog, DialogTag)
{
    const auto* const box = dynamic_cast<JMessageBox*>(dialog);
    if (!box)
        return;
    dispatchCommand(Command("hide", {}, "reset_anim"));
    dispatchCommand(Command("show", {}, "leader_anim"));

    // Taken out before the answer is looked at, so a refusal leaves no game waiting.
    const std::string game = std::exchange(pendingGame, "");
    if (box->getResult() != JMessageBox::LeftButton)
        return;
    // The property holds the name of the screen. "RozevOrez" becomes "rozevorez" to find the game,
    // while the command below needs the original spelling.
    gameFlow()->resetGame(toLower(game));
    handleCommand("play", {game});
}

/*
 * Holds the steps that playfield screens share: hanging helper widgets into a layout, starting
 * music and controls, refreshing the log badge and moving on to another episode. Widgets are
 * looked up by name and everything else goes through events and commands, so these functions keep
 * no state between calls.
 */
#include "playfield/Playfield.h"

#include "core/Application.h"
#include "core/JEvent.h"
#include "game/state/GameFlow.h"
#include "game/widgets/NewCountImage.h"
#include "goods/NotificationMng.h"
#include "media/sound/MusicManager.h"
#include "playfield/WayOn.h"
#include "playfield/Whisper.h"
#include "playfield/log/CommodityPresenter.h"
#include "progression/tutorials/GlowTutorial.h"
#include "shop/offers/ActionNotification.h"
#include "ui/Layout.h"
#include "ui/Screens.h"
#include "ui/text/SimpleMessageQueue.h"
#include "ui/widgets/JImage.h"

// Looks for the name first, so a second call adds nothing. The name must be the one the companion
// itself carries, as "WayOn" does, or each call would add another.
template <class Companion> static void attachOnce(Layout& screen, const std::string& name)
{
    if (!screen.findChild(name, true))
        screen.adopt(std::make_unique<Companion>(), 0);
}

void attachCompanions(Layout& screen)
{
    attachOnce<CommodityPresenter>(screen, "CommodityPresenter");
    attachOnce<WayOn>(screen, "WayOn");
    attachOnce<Whisper>(screen, "Whisper");
    addActionNotification(screen);
    addGlowTutorials(screen);
}

void showLogBadge(Layout& screen)
{
    const NotificationMng* notifications = getNotifications();
    Widget* toolbar = screen.findChild("toolbar", true);
    // A screen without toolbar, log or badge is left as it is.
    Widget* log = toolbar ? toolbar->findChild("log", true) : nullptr;
    auto* badge = log ? log->findChildOf<JImage>("badge") : nullptr;
    if (badge && notifications)
        badge->setImagePath(getNewCountImage(notifications->newInLogCount));
}

// Each type of game has a play list of its name.
static void startMusic()
{
    const Game* game = gameFlow()->getCurrentGame();
    MusicManager* music = getMusicManager();
    if (game && music)
        music->setPlayList(game->getGameType());
}

void announcePlayfield(Layout& screen)
{
    startMusic();
    const std::string play = R"({"cmd":"play"})";
    SimpleMessageQueue& messages = *getMessageQueue();
    const std::string fromPlanet = "msg_id_transition_from_planet";
    // The waiting message decides how the controls start: without it they are only initialised.
    // With it, the message is cleared first, so that the next appearance takes the plain way
    // again.
    if (!messages.hasMessage(fromPlanet))
    {
        sendJsonEvent("e_ui_init", &screen, play);
        return;
    }
    messages.clearMessages(fromPlanet);
    sendJsonEvent("e_show_scene", &screen, play);
    sendJsonEvent("e_ui_show", &screen, play);
}

bool goToNextEpisode(const std::string& endTransition, bool evenIfClosed)
{
    const GameFlow& flow = *gameFlow();
    const Game* game = flow.getCurrentGame();
    if (const std::string next = flow.packageList.getNext(flow.getCurrentGameName()); !next.empty())
    {
        Application::instance()->handleCommand("play_episode", {next, "crossfade", evenIfClosed ? "1" : ""});
        sendTextEvent("event_step_next_episode", nullptr, "");
        return true;
    }
    // No package follows. Only a main game ends with the closing screen; in others the caller gets
    // false and the screen stays.
    if (!game || !game->isMainGame())
        return false;
    changeLayout("GameOver", endTransition);
    return true;
}

/*
 * Brings the player news about the journey when they come back to the table. didAppear() raises a
 * flag, update() waits until the player is free, and tellNews() then compares the state of the
 * game with the note in its save and opens a box if there is something new. dialogShown() fills
 * that box with pictures and texts, and dialogClosed() moves on if the player agrees. Both rely on
 * next, which tellNews() sets before the box opens.
 */
#include "playfield/WayOn.h"

#include "core/Device.h"
#include "core/LocalizedText.h"
#include "core/Strings.h"
#include "game/state/GameFlow.h"
#include "media/ImageLoaderThread.h"
#include "media/sound/SoundManager.h"
#include "playfield/Playfield.h"
#include "ui/JMessageBox.h"
#include "ui/Screens.h"
#include "ui/widgets/JImage.h"
#include "ui/widgets/Label.h"

#include <utility>

static const char* const toldKey = "way_on_told";    // a note in the save

// A text that the current part of the journey has of its own.
static std::string getOwnText(const Game& game, const std::string& property)
{
    return localizedText(getPropertyOr(game.getEpisode(), property, ""));
}

static std::string describeFinds(Game& game)
{
    if (game.completed)
        return getOwnText(game, "wayOnFinished");
    const Game::Progress finds = game.getProgressCounts();
    // The text takes the number still hidden: 20 in all with 17 done gives 3.
    return formatString(getOwnText(game, "wayOnHiding"), finds.total - finds.done);
}

// By the player: after a new start, the next part may still be open from the time before.
static bool hasOpenedWay(const Game& game, const std::string& next)
{
    // Only an unlock that was carried out and names this package counts. The test for empty params
    // has to come before params[0].
    const auto opensIt = [&](const Command& action)
    { return action.name == "unlock" && action.done && !action.params.empty() && action.params[0] == next; };
    return std::ranges::any_of(game.getEpisode()->conditions,
                               [&](const auto& entry) { return std::ranges::any_of(entry.second->actions, opensIt); });
}

// Where the way leads, or at its end where the player is.
std::string WayOn::getPlacePicture(const Game& game) const
{
    return "/episodes/" + (next.empty() ? game.getPackageName() : next) + ".png";
}

static std::string getWayPicture(const Game& game)
{
    return "/episodes/on_from_" + game.getPackageName() + ".png";
}

void WayOn::didAppear()
{
    Widget::didAppear();
    // Only a flag, since the player may not be free yet when the widget appears.
    mayHaveNews = true;
}

void WayOn::update(double elapsedMs)
{
    Widget::update(elapsedMs);
    if (mayHaveNews && isPlayerFree())
    {
        // Lowered first, so the news is looked up once for each appearance.
        mayHaveNews = false;
        tellNews();
    }
}

void WayOn::tellNews()
{
    Game* const game = gameFlow()->getCurrentGame();
    if (!game || !game->isMainEpisode())
        return;
    // Has to be set before getPlacePicture(), which reads it. At the end of the journey it is
    // empty, and the picture is that of the current part.
    next = gameFlow()->packageList.getNext(game->getPackageName());
    Game* const following = gameFlow()->getGame(next);
    const bool isOpen = following && hasOpenedWay(*game, next) && !following->isStarted();
    // "finished" goes before "open". A player told that the way is open therefore still hears
    // later that all is found, but neither news twice in a row.
    const std::string news = game->completed ? "finished" : isOpen ? "open" : "";
    if (news.empty() || getPropertyOr(game, toldKey, "") == news)
        return;
    // Noted and saved before the box opens, so the news isn't repeated if the game ends while it
    // is showing.
    game->set(toldKey, news);
    game->save();

    preloadImage(getPlacePicture(*game), ImageLoaderThread::urgent);    // the box waits for it
    // Asks for isOpen and not for the news: a finished part whose next one is open and not started
    // gets the box with the way, and dialogShown() gives it the title for all found.
    if (isOpen)                                                         // the box has texts of its own
    {
        preloadImage(getWayPicture(*game), ImageLoaderThread::urgent);
        showMessageBoxOfType("message_box/message_box_way_on.xml", this, 0, "", "WAY_ON_GO", "WAY_ON_STAY");
    }
    else
        showMessageBoxOfType("message_box/message_box_all_found.xml", this, 0,
                             localizedText("WAY_ON_ALL_FOUND") + " " + describeFinds(*game), "WAY_ON_GO",
                             "WAY_ON_STAY");
}

void WayOn::dialogShown(Dialog* dialog, DialogTag)
{
    playSoundIfEnabled("new_element");
    Game& game = *gameFlow()->getCurrentGame();
    if (!dialog)
        return;
    setChildImage(*dialog, "icon", getPlacePicture(game));
    setChildImage(*dialog, "way", getWayPicture(game));

    const std::string title = game.completed ? localizedText("WAY_ON_ALL_FOUND") : getOwnText(game, "wayOnTitle");
    const std::pair<const char*, std::string> texts[] = {
        {"title", title}, {"stays", getOwnText(game, "wayOnStays")}, {"hiding", describeFinds(game)}};
    for (const auto& [name, text] : texts)
        setChildText(*dialog, name, false, text);
}

void WayOn::dialogClosed(Dialog* dialog, DialogTag)
{
    const bool treasuresCanWait = Device::instance()->getGameType() == PaidGame;    // else that costs mana
    // With any other answer the player stays, and the note in the save keeps the same box from
    // coming back.
    if (getAnswer(dialog) == JMessageBox::LeftButton)
        goToNextEpisode("crossfade", treasuresCanWait);
}

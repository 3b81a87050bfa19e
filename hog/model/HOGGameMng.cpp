/*
 * Keeps the listed games by id and carries the news of an opened one from the check to its message
 * box and on to playing it. checkUnlocks() queues ids in pendingNotices, and the subscribed event
 * checks again and shows the first. Closing a box shows the next one, unless the middle button was
 * pressed, which drops the rest and starts the game.
 */
#include "hog/model/HOGGameMng.h"

#include "core/Application.h"
#include "core/JEvent.h"
#include "core/Paths.h"
#include "core/Xml.h"
#include "ui/ChangeWidgetController.h"
#include "ui/JMessageBox.h"
#include "ui/Screens.h"

#include <algorithm>
#include <utility>

HOGGameMng::HOGGameMng()
{
    addToReloadList(this);
    reload();
    EventDispatcher::instance().subscribe("e_layout_groups_will_appear", this);
}

void HOGGameMng::reload()
{
    games.clear();
    loadGames();
    // The queue is emptied before the check, which then fills it with what opens during this
    // reload. Games whose save says open are skipped there and give no notice.
    pendingNotices.clear();
    noticeGameId.clear();
    checkUnlocks();
}

void HOGGameMng::loadGames()
{
    TiXmlDocument document;
    const std::string root = getDataPath("");
    if (!loadXmlDocument(document, joinPath(root, "data/hog/hog.xml")))
        return;

    for (auto* entry : getXmlChildren(document.RootElement(), "Game"))
        if (std::shared_ptr<HOGGame> game = HOGGame::createFromFile(joinPathInside(root, getXmlText(entry))))
        {
            game->load();
            // The first game with an id stays; a later one with the same id is dropped.
            games.try_emplace(game->id(), game);
        }
    // The map is sorted, so this is the smallest id and not the first one listed. A reload
    // therefore also resets the current game.
    if (!games.empty())
        currentGameId = games.begin()->first;
}

void HOGGameMng::save()
{
    for (const auto& [id, game] : games)
        game->save();
}

void HOGGameMng::saveGame(const HOGGame& game) const
{
    if (getGame(game.id()) == &game)
        game.save();
}

HOGGame* HOGGameMng::getGame(const std::string& id) const
{
    const auto game = games.find(id);
    return game == games.end() ? nullptr : game->second.get();
}

std::shared_ptr<HOGGame> HOGGameMng::getCurrentGame() const
{
    const auto game = games.find(currentGameId);
    return game == games.end() ? nullptr : game->second;
}

bool HOGGameMng::isFirstGameUnseen() const
{
    const HOGGame* const first = getGame("hog_game_1");
    return first && (!first->isUnlocked() || first->visitedCount == 0);
}

// Opening

void HOGGameMng::checkUnlocks()
{
    // The queue may still hold earlier ids, so only its growth tells that something has opened and
    // needs saving.
    const size_t before = pendingNotices.size();
    for (const auto& [id, game] : games)
        if (game->checkUnlock())
            pendingNotices.push_back(id);
    if (pendingNotices.size() > before)
        save();
}

bool HOGGameMng::isUnlockPending(const std::string& id) const
{
    return std::ranges::find(pendingNotices, id) != pendingNotices.end();
}

void HOGGameMng::showUnlockNotice(const std::string& id)
{
    // Taken out before the box appears, so a notice is shown once, and an id that is not pending
    // shows nothing.
    if (std::erase(pendingNotices, id) > 0)
        showNotice(getGame(id));
}

void HOGGameMng::showNextNotice()
{
    // The copy is needed: showUnlockNotice() takes a reference and erases the entry that front()
    // refers to.
    if (!pendingNotices.empty())
        showUnlockNotice(std::string(pendingNotices.front()));
}

void HOGGameMng::showNotice(const HOGGame* game)
{
    if (!game)
        return;
    noticeGameId = game->id();
    const HOGBoxInfo& box = game->noticeBox;
    showMessageBoxOfType(box.file, this, 0, box.message, "MESSAGEBOX_PLAY");
}

bool HOGGameMng::onEvent(const Event&)
{
    checkUnlocks();
    showNextNotice();
    return false;
}

void HOGGameMng::dialogClosed(Dialog* dialog, DialogTag)
{
    if (getAnswer(dialog) != JMessageBox::MiddleButton)
        return showNextNotice();

    pendingNotices.clear();    // the player will see the others in the menu
    getNavigation()->history = {"MainMenu", "PlayMenu", "HOGMenu"};
    playHOGGame(std::exchange(noticeGameId, ""));
}

void playHOGGame(const std::string& id)
{
    HOGGameMng& games = *getHOGGames();
    const HOGGame* game = games.getGame(id);
    if (!game)
        return;
    // A locked game leaves currentGameId alone and sends a request such as {"game": "hog_game_1"}.
    if (!game->isUnlocked())
    {
        JsonDocument request;
        request.getOrCreateChild("game", JsonString).setString(id);
        sendEvent("e_buy_hog_game", nullptr, &request);
        return;
    }
    games.currentGameId = id;
    Application::instance()->handleCommand("layout", {"HOG", "crossfade"});
}

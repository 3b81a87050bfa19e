#include "playfield/WayOn.h"

#include "core/LocalizedText.h"
#include "core/Strings.h"
#include "game/state/GameFlow.h"
#include "media/sound/SoundManager.h"
#include "playfield/Playfield.h"
#include "ui/JMessageBox.h"
#include "ui/Screens.h"
#include "ui/widgets/JImage.h"

static const char* const toldKey = "way_on_told";    // a note in the save

void WayOn::attach(Widget* screen)
{
    if (!screen->findChild("WayOn", true))
        screen->adopt(std::make_unique<WayOn>(), 0);
}

static std::string getTitle(const Game& game)
{
    return localizedText(getPropertyOr(game.getEpisode(), "gameName", ""));
}

void WayOn::didAppear()
{
    Widget::didAppear();
    Game* const game = gameFlow()->getCurrentGame();
    if (!game || !game->isMainEpisode())
        return;
    next = gameFlow()->packageList.getNext(game->getPackageName());
    Game* const following = gameFlow()->getGame(next);
    const bool isOpen = following && following->isPlayable() && !following->isStarted();
    const std::string news = game->completed ? "finished" : isOpen ? "open" : "";
    if (news.empty() || getPropertyOr(game, toldKey, "") == news)
        return;
    game->set(toldKey, news);
    game->save();

    const Game::Progress finds = game->getProgressCounts();
    const std::string text =
        game->completed ? formatString(localizedText("WAY_ON_FINISHED"), getTitle(*game))
                        : formatString(localizedText("WAY_ON_OPEN"), getTitle(*following), finds.total - finds.done);
    showMessageBoxOfType("message_box/message_box_way_on.xml", this, 0, text, "WAY_ON_GO", "WAY_ON_STAY");
}

void WayOn::dialogShown(Dialog* dialog, DialogTag)
{
    const std::string package = next.empty() ? gameFlow()->getCurrentGameName() : next;
    if (auto* picture = dialog ? dialog->findChildOf<JImage>("icon") : nullptr)
        picture->setImagePath("/episodes/" + package + ".png");
    playSoundIfEnabled("new_element");
}

void WayOn::dialogClosed(Dialog* dialog, DialogTag)
{
    const auto* const box = dynamic_cast<JMessageBox*>(dialog);
    if (box && box->getResult() == JMessageBox::LeftButton)
        goToNextEpisode();
}

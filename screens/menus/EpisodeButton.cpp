/*
 * Fits the parts of one package's tile to the state that GameFlow reports for the widget's own
 * name. refresh() works everything out anew and stores nothing, so it can run on appearing and
 * again on each event heard. A click on "locked" changes nothing here: it sends the name out as a
 * JSON request, and the tile opens at a later refresh(), once the package is playable.
 */
#include "screens/menus/EpisodeButton.h"

#include "core/JEvent.h"
#include "core/Xml.h"
#include "game/state/GameFlow.h"
#include "ui/animation/AnimationController.h"
#include "ui/widgets/JButton.h"

void EpisodeButton::loadFromXml(const std::string& basePath, const TiXmlElement* element)
{
    Widget::loadFromXml(basePath, element);
    hideProgress = getXmlAttributeInt(element, "hide_progress", hideProgress) != 0;
}

void EpisodeButton::willAppear()
{
    Widget::willAppear();
    refresh();
    if (auto* const locked = findChildOf<JButton>("locked"))
        locked->delegate = this;
    hearWhileShown({"e_game_unlocked"});
}

bool EpisodeButton::onEvent(const Event&)
{
    refresh();
    return false;
}

// Somebody will tell what opens the game.
void EpisodeButton::buttonClicked(JButton*)
{
    JsonDocument request;
    request.getOrCreateChild("game", JsonString).setString(getName());
    sendJsonEvent("quest_unlock", this, request.toString());
}

void EpisodeButton::refresh()
{
    const GameFlow& flow = *gameFlow();
    const Game* const game = flow.getGame(getName());
    const bool isHidden = flow.isHiddenByKidsSafe(getName());
    const bool isOpen = game && game->isPlayable() && !isHidden;
    const bool isCompleted = game && game->isOver();

    if (auto* const play = findChildOf<JButton>("play"))
    {
        play->setVisible(isOpen);
        play->setState(isCompleted && play->getStateImage("ready") ? "ready" : "");
    }
    setChildVisible("ready", isCompleted);
    setChildVisible("locked", !isOpen);
    setChildVisible("icon_locked", !isOpen);
    // A layout without "icon_locked" has nothing to take the place of "icon", which therefore
    // stays as it is.
    if (findChild("icon_locked"))
        setChildVisible("icon", isOpen);
    // While hideProgress is on, an open package that is over loses its progress; otherwise being
    // open is enough.
    setChildVisible("unloced_progress", isOpen && !(hideProgress && isCompleted));
    setChildVisible("unloced_reset", isOpen);
    setChildVisible("icon_buy", !isHidden);

    if (auto* const animation = findChildOf<AnimationController>("anim_click_me"); animation && game)
        if (isNextToPlay(*game))
            animation->play();
}

bool EpisodeButton::isNextToPlay(const Game& game) const
{
    const GameFlow& flow = *gameFlow();
    if (!game.isMainEpisode())
        return false;
    // The first package of the chain that is playable and not completed decides: with A completed
    // and B and C open, only B gets true.
    for (const std::string& package : flow.packageList.getChain(flow.packageList.mainPackage, true))
        if (const Game* const other = flow.getGame(package); other && other->isPlayable() && !other->completed)
            return other == &game;
    return false;
}

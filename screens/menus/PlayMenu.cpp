/*
 * Moves the entries of the narrow menu in and out. Appearing puts them outside the screen, or
 * where the last choice left them, and queues a movement home for each. A click queues the
 * opposite movements, with the chosen entry going to the top. Both directions take their outer
 * places from getExit, so coming back starts where leaving ended. The movements advance in update
 * and are dropped when the menu disappears.
 */
#include "screens/menus/PlayMenu.h"

#include "core/Application.h"
#include "core/CSVParser.h"
#include "framework/ScreenMetrics.h"
#include "game/state/GameFlow.h"
#include "ui/Screens.h"
#include "ui/animation/WidgetEffectors.h"
#include "ui/text/SimpleMessageQueue.h"

#include <cmath>

static const float entryDistance = 100;    // beyond the edge of the screen
static const float longestDelay = 0.7f;
static const float duration = 0.1f;

static float getScreenHeight()
{
    return ScreenMetrics::instance().designHeight;
}

// A message that does not parse to exactly one row counts as no choice.
static std::string takeChosenName()
{
    CSVParser message;
    message.parse(getMessageQueue()->getMessage("PLAY_MENU"));
    return message.getRowCount() == 1 ? message.getField(0, 0) : "";
}

Widget* PlayMenu::findEntry(const std::string& button)
{
    Widget* const content = findChild("content_widget", true);
    return content ? content->findChild("widget_" + button) : nullptr;
}

// Where an entry waits while the chosen one is at the top: on the side on which it stands.
ofPoint PlayMenu::getExit(const Widget& entry, const Widget* chosen)
{
    if (&entry == chosen)
        return {};
    const ofRectangle& home = entry.getOriginalRect();
    // With a height of 768, an entry at 500 leaves to 868 when the one at 300 is chosen, and an
    // entry at 100 leaves to -100. Without a choice they all wait at -100.
    const bool isBelow = chosen && home.y >= chosen->getOriginalRect().y;
    return {home.x, isBelow ? getScreenHeight() + entryDistance : -entryDistance};
}

void PlayMenu::willAppear()
{
    Layout::willAppear();
    Widget* const content = findChild("content_widget", true);
    if (!content)
        return;
    content->setButtonDelegate(this, true);
    const Widget* const chosen = findEntry(takeChosenName());
    for (Widget* entry : content->getChildren())
    {
        const ofPoint home = rectPosition(entry->getOriginalRect());
        // Coming back, entries nearer to the chosen one start first: 200 apart at a height of 768
        // gives 0.18. On a first appearance the lowest start first: an entry at 500 waits 0.15,
        // one at 100 waits 0.52.
        const float delay = chosen ? std::abs(chosen->getOriginalRect().y - home.y) / getScreenHeight() * longestDelay
                                   : (1 - std::abs(home.y + entryDistance) / getScreenHeight()) * longestDelay;
        entry->setPosition(getExit(*entry, chosen));
        movements.addEffector(
            EffectorWidgetMove::createMoveTo(entry, home, delay + (chosen ? duration : 0), duration, easeSinDiminish));
    }
}

void PlayMenu::buttonClicked(JButton* button)
{
    const Widget* const chosen = findEntry(button->getName());
    if (!chosen || button->getName() == "main_game")
        return;
    for (Widget* entry : chosen->getParent()->getChildren())
    {
        // Entries that are still arriving are set down at home, so leaving starts from there.
        entry->setPosition(rectPosition(entry->getOriginalRect()));
        movements.addEffector(EffectorWidgetMove::createMoveTo(entry, getExit(*entry, chosen), 0, duration));
    }
}

void PlayMenu::didDisappear()
{
    // Movements left over would otherwise go on when the menu is shown again.
    movements.clear();
    Layout::didDisappear();
}

void PlayMenu::update(double elapsedMs)
{
    Layout::update(elapsedMs);
    movements.update(elapsedMs);
}

bool PlayMenu::handleCommand(const std::string& name, const std::vector<std::string>& params)
{
    if (name != "main_game")
        return false;
    const std::string layout = params.empty() ? "" : params[0];
    const std::string transition = params.size() > 1 ? params[1] : "";
    const GameFlow& flow = *gameFlow();
    // The given screen opens only if the main game is playable. If not, the application is told to
    // play the main package instead.
    const Game* const game = flow.getGame(flow.packageList.mainPackage);
    if (game && game->isPlayable())
        changeLayout(layout, transition);
    else
        Application::instance()->handleCommand("play_episode", {flow.packageList.mainPackage, transition, "1"});
    return true;
}

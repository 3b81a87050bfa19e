/*
 * Alternates between showing and hiding a promotion, driven by one clock. `elapsed` starts again
 * at each change and is measured against `showTime` while shown and against `timeout` while
 * hidden. Showing and hiding are done by events which tell animations to play; a click hides
 * early. A second widget in here uses the same test of progress for its visibility.
 */
#include "playfield/widgets/QuorvUniverseWidget.h"

#include "core/Config.h"
#include "core/EventDispatcher.h"
#include "core/Random.h"
#include "game/OpenedElementsManager.h"
#include "playfield/widgets/PromoButtonSelector.h"

namespace
{
bool isWellUnderWay()
{
    const OpenedElementsManager* const elements = getOpenedElements();
    const int needed = config().getSignedInt("social_net_universe_show_with");
    return elements && elements->getDiscoveredCount() >= needed;
}

// Milliseconds from a setting with the least and the most seconds
double drawTime(const char* key, int least, int most)
{
    // The pair is read into both bounds, and the draw falls between them; equal bounds fix the
    // time, so 60 and 60 give 60000 milliseconds.
    config().getIntPair(key, least, most);
    return randomFloat(static_cast<float>(least), static_cast<float>(most)) * 1000.0;
}

void playAnimations(Widget* sender, std::initializer_list<const char*> events)
{
    for (const char* event : events)
    {
        std::vector<std::string> words = {"play"};
        sendEvent(event, sender, &words);
    }
}
}

void QuorvUniverseWidget::willAppear()
{
    Widget::willAppear();
    Widget* const promotion = findChild("universe", true);
    // The selector has to be tried first, because it is a JButton as well. Its inner buttons
    // report to the selector, so this widget hears of them only through `outerDelegate`.
    if (auto* const selector = dynamic_cast<PromoButtonSelector*>(promotion))
        selector->outerDelegate = this;
    else if (auto* const button = dynamic_cast<JButton*>(promotion))
        button->delegate = this;
    timeout = drawTime("promo_universe_timeout", 60, 120);
    isShown = false;
}

void QuorvUniverseWidget::update(double elapsedMs)
{
    Widget::update(elapsedMs);
    elapsed += elapsedMs;
    if (isShown && elapsed >= showTime)
        hide();
    else if (!isShown && elapsed >= timeout)
        tryToShow();
}

void QuorvUniverseWidget::tryToShow()
{
    // A refusal leaves `elapsed` as it is, so the next update tries again and the promotion comes
    // as soon as the conditions hold.
    if (!config().getBool("social_net_show_self_promo") || !config().getBool("options_notifications") ||
        !isWellUnderWay())
        return;
    auto* const selector = findChildOf<PromoButtonSelector>("universe");
    // A plain button needs no draw. With a selector that has nothing due, nothing is shown for
    // now.
    if (!selector || selector->pickButton())
        show();
}

void QuorvUniverseWidget::show()
{
    playAnimations(this, {"help_hide", "universe_show"});
    elapsed = 0;
    showTime = drawTime("promo_universe_showtime", 10, 10);
    isShown = true;
}

void QuorvUniverseWidget::hide()
{
    // Only the events go out here; a button that a selector has drawn stays visible as a widget
    // until the next draw.
    playAnimations(this, {"help_show", "universe_hide"});
    elapsed = 0;
    timeout = drawTime("promo_universe_timeout", 60, 120);
    isShown = false;
}

void QuorvUniverseWidget::buttonClicked(JButton*)
{
    hide();
}

void QuorvUniverseController::willAppear()
{
    Widget::willAppear();
    setConditionVisible(isWellUnderWay() && config().getBool("social_net_show_quorv_universe"));
}

/*
 * Shows two numbers in one label and blinks the first after an update event. Derived classes
 * supply the counting in refresh() and the effect in getBlink(). refresh() hands its numbers to
 * showCounts(), which keeps them, so that update() can rewrite the text in new colours without
 * counting again.
 */
#include "playfield/statusbar/StatusBarCounter.h"

#include "core/LocalizedText.h"
#include "core/Strings.h"
#include "core/Xml.h"
#include "game/state/GameFlow.h"
#include "ui/widgets/Label.h"

#include <set>

void StatusBarCounter::loadFromXml(const std::string& basePath, const TiXmlElement* element)
{
    Widget::loadFromXml(basePath, element);
    alias = getXmlAttribute(element, "alias", alias);
}

void StatusBarCounter::willAppear()
{
    Widget::willAppear();
    valueLabel = findChildOf<Label>("value");
    if (valueLabel)
        valueLabel->noFormat = true;
    refresh();
    hearWhileShown({"event_update_statusbar"});
}

void StatusBarCounter::update(double elapsedMs)
{
    Widget::update(elapsedMs);
    getBlink().update(elapsedMs);
    if (getBlink().isActive())
        formatText();
}

bool StatusBarCounter::onEvent(const Event& event)
{
    if (event.name == "event_update_statusbar" && valueLabel)
    {
        refresh();
        getBlink().start();
    }
    return false;
}

void StatusBarCounter::showCounts(int newShown, int newTotal)
{
    shown = newShown;
    total = newTotal;
    formatText();
}

void StatusBarCounter::formatText()
{
    if (!valueLabel)
        return;
    // The label's own colour goes into the effect and the result comes back as markup around the
    // first number alone, such as {{color=ffff0000}}5{{/color}}. The second number stays outside
    // the tags.
    const uint32_t color = getBlink().apply(valueLabel->getTextColor());
    const std::string colored = formatString("{{color=%08x}}%d{{/color}}", color, shown);
    valueLabel->setText(false, formatString(localizedText(alias), colored, intToString(total)));
}

void StatusBarElements::refresh()
{
    const GameFlow& flow = *gameFlow();
    const GameFlow::ElementCounts counts = flow.countOpenedElements(flow.getCurrentGameName());
    showCounts(counts.opened, counts.available);
}

BlinkEffect& StatusBarElements::getBlink()
{
    // One effect for all counters of this class, so they blink in step, and one that appears while
    // it runs joins in the middle.
    static BlinkEffect blink;
    return blink;
}

// Different groups of all games of the chain, or of those up to the current one.
static int countGroups(const GameFlow& flow, bool wholeChain, const Game::GroupMap& (Game::*getGroups)() const)
{
    // A set, because games of a chain may share a group, which must count once: {air, fire} and
    // {fire, water} make 3.
    std::set<std::string> names;
    for (const std::string& package : flow.packageList.getChain(flow.getCurrentGameName(), wholeChain))
        if (const Game* game = flow.getGame(package))
            for (const auto& [name, group] : (game->*getGroups)())
                names.insert(name);
    return static_cast<int>(names.size());
}

void StatusBarGroups::refresh()
{
    const GameFlow& flow = *gameFlow();
    showCounts(countGroups(flow, false, &Game::getOpenedGroups), countGroups(flow, true, &Game::getGroups));
}

BlinkEffect& StatusBarGroups::getBlink()
{
    static BlinkEffect blink;
    return blink;
}

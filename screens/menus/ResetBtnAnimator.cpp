/*
 * Slides a list of widgets between their home and a place offset from it, and shows or hides them
 * on the way. The list comes from the XML, the widgets are looked up at the first appearance, and
 * every appearance puts them straight into the starting state. A command then flips the shared
 * flag "shown" and adds a chain of effects for each widget, which update() moves along.
 */
#include "screens/menus/ResetBtnAnimator.h"

#include "core/Xml.h"
#include "game/state/GameFlow.h"
#include "ui/WidgetTree.h"
#include "ui/animation/EffectorChain.h"
#include "ui/animation/WidgetEffectors.h"

void ResetBtnAnimator::loadFromXml(const std::string& basePath, const TiXmlElement* element)
{
    CommandWidget::loadFromXml(basePath, element);
    if (!element)
        return;
    shownAtStart = getXmlAttributeInt(element, "showStartup") != 0;
    for (auto* entry : getXmlChildren(element, "Victim"))
    {
        Victim victim;
        victim.name = getXmlAttribute(entry, "name");
        victim.package = getXmlAttribute(entry, "name_episode");
        victim.offset = getXmlAttributePoint(entry, "offset");
        victim.duration = getXmlAttributeFloat(entry, "duration", 1);
        victim.showDelay = getXmlAttributeFloat(entry, "delayShow", 1);
        // Without "delayHide" the delay for showing counts for both: delayShow="0" alone makes
        // both 0, and with neither given both are 1.
        victim.hideDelay = getXmlAttributeFloat(entry, "delayHide", victim.showDelay);
        victims.push_back(victim);
    }
}

void ResetBtnAnimator::findVictims()
{
    // Set whether or not the names are found, so the search isn't repeated at later appearances.
    found = true;
    Widget* const root = findWidgetByPath({"root"}, this);
    for (Victim& victim : victims)
    {
        victim.widget = root->findChild(victim.name, true);
        // Has to be read before willAppear() moves the widget. Read again after hiding, the
        // shifted place would become the home.
        if (victim.widget)
            victim.home = victim.widget->getPosition();
    }
}

void ResetBtnAnimator::willAppear()
{
    CommandWidget::willAppear();
    // What was still sliding when the screen was left would otherwise go on and pull the widgets
    // out of the state set below.
    movements.clear();
    shown = shownAtStart;
    if (!found)
        findVictims();
    for (const Victim& victim : victims)
    {
        if (!victim.widget)
            continue;
        // A home of (100, 50) with an offset of (0, -40) puts the hidden widget at (100, 10).
        victim.widget->setPosition(shown ? victim.home : victim.home + victim.offset);
        victim.widget->setVisible(shown);
    }
}

void ResetBtnAnimator::update(double elapsedMs)
{
    Widget::update(elapsedMs);
    movements.update(elapsedMs);
}

bool ResetBtnAnimator::handleCommand(const std::string& name, const std::vector<std::string>&)
{
    const bool wanted = name == "toggle" ? !shown : name == "show";
    if (name != "toggle" && name != "show" && name != "hide")
        return false;
    // A command that comes during a slide is dropped, not kept for later, though it still counts
    // as handled.
    if (movements.isFinished() && wanted != shown)
    {
        shown = wanted;
        slide();
    }
    return true;
}

void ResetBtnAnimator::slide()
{
    const GameFlow& flow = *gameFlow();
    for (const Victim& victim : victims)
    {
        const Game* const game = flow.getGame(victim.package);
        Widget* const widget = victim.widget.get();
        if (!widget || !game || !game->isPlayable())
            continue;

        const ofPoint away = victim.home + victim.offset;
        // Starts from the far end even if the widget was skipped by an earlier slide and stands
        // elsewhere.
        widget->setPosition(shown ? away : victim.home);
        auto appearance = std::make_unique<EffectorWidgetSetVisible>(shown);
        appearance->setTarget(widget);
        // This delay is in milliseconds: 0.5 from the XML becomes 500. The movement below takes
        // the value as it is.
        appearance->delay = shown ? victim.showDelay * 1000 : 0;
        auto movement = EffectorWidgetMove::createMoveTo(widget, shown ? victim.home : away,
                                                         shown ? victim.showDelay : victim.hideDelay, victim.duration,
                                                         shown ? easeBounce : easeSinExpand);

        auto steps = std::make_unique<EffectorChain>();
        // The order makes the slide visible: first appear and then move in, or first move out and
        // then vanish.
        if (shown)
            steps->addEffector(std::move(appearance));
        steps->addEffector(std::move(movement));
        if (!shown)
            steps->addEffector(std::move(appearance));
        movements.addEffector(std::move(steps));
    }
}

/*
 * Switches a screen between its usual look and the one with its "reset" widgets, on command.
 * Appearing finds those widgets and gives them the starting visibility; a later switch just
 * records the new state and sends an event, so whatever reacts to that event has to do the showing
 * and hiding. A count of running effects, kept by commands, blocks a switch in the meantime.
 */
#include "playfield/puzzle/ResetControl.h"

#include "core/Log.h"
#include "core/Xml.h"
#include "game/state/GameFlow.h"

#include <algorithm>

void ResetControl::loadFromXml(const std::string& basePath, const TiXmlElement* element)
{
    CommandWidget::loadFromXml(basePath, element);
    containerName = getXmlAttribute(element, "container", containerName);
    shownAtStart = getXmlAttributeInt(element, "showStartup", shownAtStart) != 0;
    showEvent = getXmlAttribute(element, "show", showEvent);
    hideEvent = getXmlAttribute(element, "hide", hideEvent);
}

void ResetControl::willAppear()
{
    CommandWidget::willAppear();
    runningEffects = 0;
    shown = shownAtStart;
    collectTargets();
}

void ResetControl::collectTargets()
{
    // The search starts at the topmost ancestor, so the container may lie anywhere in the tree;
    // without a container name the root itself serves.
    Widget* container = this;
    while (container->getParent())
        container = container->getParent();
    if (!containerName.empty())
        container = container->findChild(containerName, true);
    if (!container)
        return ofLog(OF_WARNING, "%s: there is no \"%s\" to look for \"reset\" in", getPath(), containerName);

    for (Widget* child : container->getChildren())
    {
        if (Widget* target = child->findChild("reset", true))
            addResetTarget(target);
    }
}

void ResetControl::addResetTarget(Widget* widget)
{
    widget->setVisible(shown);
}

bool ResetControl::handleCommand(const std::string& name, const std::vector<std::string>& params)
{
    // The count stops at zero, so a stray "eff_finished" cannot cancel out the next "eff_start".
    if (name == "eff_start")
        ++runningEffects;
    else if (name == "eff_finished")
        runningEffects = std::max(runningEffects - 1, 0);
    else if (name == "unlock" && !params.empty())
        gameFlow()->unlockGame(params[0]);

    if (name != "toggle" && name != "show" && name != "hide")
        return false;
    if (name == "show" || (name == "toggle" && !shown))
        show();
    else
        hide();
    return true;
}

void ResetControl::change(bool toShown, const std::string& event)
{
    // A request during an effect is dropped, not queued; one for the present state sends no event.
    if (runningEffects > 0 || shown == toShown)
        return;
    shown = toShown;
    std::vector<std::string> words = {"play"};
    sendEvent(event, this, &words);
}

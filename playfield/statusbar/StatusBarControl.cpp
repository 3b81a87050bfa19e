/*
 * Switches panes on request and counts how many requests the shown pane has. The event and the
 * command both end in change(), which raises the count when the shown pane is asked for again,
 * lowers it on "back" while it is two or more, and otherwise hands the switch to the controller.
 * Until willAppear() has found the controller, change() does nothing.
 */
#include "playfield/statusbar/StatusBarControl.h"

#include "core/Strings.h"
#include "core/Xml.h"
#include "ui/widgets/PaneControllerWidget.h"

void StatusBarControl::loadFromXml(const std::string& basePath, const TiXmlElement* element)
{
    Widget::loadFromXml(basePath, element);
    eventName = getXmlAttribute(element, "events", eventName);
    handlerName = getXmlAttribute(element, "handler", handlerName);
}

void StatusBarControl::willAppear()
{
    Widget::willAppear();
    controller = findChildOf<PaneControllerWidget>("controller");
    hearWhileShown({eventName});
    answerWhileShown(handlerName);
}

bool StatusBarControl::onEvent(const Event& event)
{
    if (event.name != eventName)
        return false;
    if (const auto* words = event.data.as<std::vector<std::string>>())
        handleCommand("change", *words);
    return false;
}

bool StatusBarControl::handleCommand(const std::string& name, const std::vector<std::string>& params)
{
    if (name != "change" || params.empty())
        return false;
    change(params[0], params.size() > 1 ? params[1] : "");
    return true;
}

void StatusBarControl::change(std::string pane, const std::string& transition)
{
    if (!controller || pane.empty())
        return;

    const bool isShown = pane == controller->getCurrentPane();
    // With a nonzero "toggle" property a second request for the shown pane acts as "back".
    if (isShown && ofToInt(getPropertyOr(controller->findChild(pane), "toggle", "")) != 0)
        pane = "back";

    if (pane == "back")
    {
        // For map, map, back, back the count goes 1, 2, 1, and the second "back" reaches the
        // controller.
        if (requestCount >= 2)
        {
            --requestCount;
            return;
        }
        requestCount = 0;
    }
    else if (isShown)
    {
        ++requestCount;
        return;
    }
    else
        requestCount = 1;
    controller->switchPane(pane, transition);
}

/*
 * Keeps a set of named child widgets and leaves those not in use out of the child list while on
 * screen. willAppear collects the children in panes, and switchPane asks the controller for a
 * change. The controller calls back through layoutWillChange, which adds the new pane, and
 * layoutDidChange, which removes the old one. Commands and events end in switchPane as well.
 * didDisappear and the destructor make all the collected panes children again.
 */
#include "ui/widgets/PaneControllerWidget.h"

#include "core/JsonDocument.h"
#include "core/Strings.h"
#include "core/Xml.h"

#include <utility>

PaneControllerWidget::PaneControllerWidget(const std::string& name) : Widget(name)
{
    controller.delegate = this;
}

PaneControllerWidget::~PaneControllerWidget()
{
    // Detached first: the controller is a member and outlives this body, so it must not call back
    // into a widget that is being taken apart.
    controller.delegate = nullptr;
    returnPanes();
}

void PaneControllerWidget::loadFromXml(const std::string& basePath, const TiXmlElement* element)
{
    Widget::loadFromXml(basePath, element);
    initialPane.clear();
    eventName = getXmlAttribute(element, "events", eventName);
    handlerName = getXmlAttribute(element, "handler", handlerName);
}

// Appearing. While shown, only the current pane is a child.

void PaneControllerWidget::willAppear()
{
    for (Widget* pane : Widget::getChildren())
        panes.try_emplace(pane->getName(), pane);
    // Chosen once per load. returnPanes hands the panes back in order of name, so the front child
    // may be another one at the next appearance.
    if (initialPane.empty() && !getChildren().empty())
        initialPane = getChildren().front()->getName();
    // Walks the map, since removeFromParent changes the list of children. On a return, currentPane
    // still holds its name and that pane stays.
    for (const auto& [name, pane] : panes)
        if (pane && name != currentPane)
            pane->removeFromParent();

    Widget::willAppear();
    if (controller.getCurrentName().empty())
        switchPane(initialPane);
    hearWhileShown({eventName});
    answerWhileShown(handlerName);
}

void PaneControllerWidget::didDisappear()
{
    Widget::didDisappear();
    returnPanes();
}

void PaneControllerWidget::returnPanes()
{
    // The map is emptied before the loop, so a second call, from the destructor after
    // didDisappear, finds nothing to add.
    for (const auto& [name, pane] : std::exchange(panes, {}))
        if (pane)
            addChild(pane.get(), 0, false);
    addChild(nullptr, 0, true);
}

// Switching

void PaneControllerWidget::switchPane(const std::string& pane, const std::string& transition)
{
    if (isSwitching())
        return;

    const auto goBack = [&]
    {
        if (controller.keepHistory)
            controller.changeLayout(ChangeWidgetController::Back, transition);
    };
    if (pane == "hint1" && controller.getCurrentName() == pane)
        controller.setLayout(pane);    // shows another hint
    else if (pane == "back")
        goBack();
    else if (pane != currentPane)
        controller.changeLayout(pane, transition);
    else if (const auto current = panes.find(pane); current != panes.end() && current->second &&
                                                    ofToInt(getPropertyOr(current->second.get(), "toggle", "")) != 0)
        goBack();
    // Compared after the change was asked for: if layoutWillChange has already made "hints" the
    // current pane, no event goes out.
    if (pane == "hints" && pane != currentPane)
        sendEvent("event_open_hint_dialog", this);
}

bool PaneControllerWidget::isSwitching() const
{
    return controller.isBusy();
}

bool PaneControllerWidget::handleCommand(const std::string& name, const std::vector<std::string>& params)
{
    if (name != "change" || params.empty())
        return false;
    // A second word names the transition, as in {"second", "crossfade"}. The answer is true even
    // if switchPane drops the request.
    switchPane(params[0], params.size() > 1 ? params[1] : "");
    return true;
}

bool PaneControllerWidget::onEvent(const Event& event)
{
    if (event.name != eventName)
        return false;
    if (const JsonDocument* data = event.data.as<JsonDocument>(); data && !data->isEmpty())
        switchPane(data->child("page").asString());
    else if (const auto* words = event.data.as<std::vector<std::string>>())
        handleCommand("change", *words);
    return false;
}

void PaneControllerWidget::layoutWillChange(ChangeWidgetController*, const std::string& name)
{
    if (name != currentPane)
    {
        // Looked up before currentPane is overwritten. Both panes are children from here until
        // layoutDidChange, so the fitting leaves room for the larger one.
        previousPane = getPane(currentPane);
        currentPane = name;
        addChild(getPane(name), 100, true);
        fitToChildrenUpwards();
    }
    if (delegate)
        delegate->onPaneChanged();
}

void PaneControllerWidget::layoutDidChange(ChangeWidgetController*, const std::string&)
{
    if (previousPane)
        previousPane->removeFromParent();
    previousPane = nullptr;
}

Widget* PaneControllerWidget::getLayout(ChangeWidgetController*, const std::string& name)
{
    return getPane(name);
}

Widget* PaneControllerWidget::acquireLayout(ChangeWidgetController*, const std::string& name)
{
    return getPane(name);
}

Widget* PaneControllerWidget::getPane(const std::string& name) const
{
    const auto pane = panes.find(name);
    return pane == panes.end() ? nullptr : pane->second.get();
}

// Frames and input

void PaneControllerWidget::draw()
{
    if (!isVisible())
        return;
    beginDraw();
    controller.draw();
    endDraw();
}

void PaneControllerWidget::update(double elapsedMs)
{
    Widget::update(0);    // places the panes; time passes for them in the controller
    controller.update(elapsedMs);
}

bool PaneControllerWidget::touchDown(const ofPoint& point)
{
    // During a change the leaving pane is still a child and could otherwise take the press.
    return !isSwitching() && Widget::touchDown(point);
}

#pragma once

#include "core/EventDispatcher.h"
#include "ui/CommandHandler.h"
#include "ui/Widget.h"

#include <vector>

class PaneControllerWidget;

// "StatusBarControl": changes the pane of its child "controller" for whoever asks, by the command "change" to its
// handler name or by the event it listens to. A pane that several have asked for closes with the last "back".
class StatusBarControl : public Widget, public EventListener, public CommandHandler
{
public:
    using Widget::Widget;

    void loadFromXml(const std::string& basePath, const TiXmlElement* element) override;
    void willAppear() override;
    bool onEvent(const Event& event) override;
    bool handleCommand(const std::string& name, const std::vector<std::string>& params) override;

private:
    void change(std::string pane, const std::string& transition);

    PaneControllerWidget* controller = nullptr;    // a child
    std::string eventName;
    std::string handlerName;
    int requestCount = 0;    // for the pane that is shown
};

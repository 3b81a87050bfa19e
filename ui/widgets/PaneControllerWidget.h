#pragma once

#include "core/EventDispatcher.h"
#include "ui/ChangeWidgetController.h"
#include "ui/CommandHandler.h"
#include "ui/Widget.h"

#include <map>

class PaneControllerWidgetDelegate
{
public:
    virtual ~PaneControllerWidgetDelegate() = default;
    virtual void onPaneChanged() = 0;    // a change to another pane begins
};

// "PaneController": shows one of its children at a time. The command "change" to its handler name, the event it listens
// to, or code switch to another one.
class PaneControllerWidget : public Widget,
                             public ChangeWidgetControllerDelegate,
                             public EventListener,
                             public CommandHandler
{
public:
    explicit PaneControllerWidget(const std::string& name = "");
    ~PaneControllerWidget() override;

    void switchPane(const std::string& pane, const std::string& transition = "");    // dropped while one is under way
    bool isSwitching() const;
    const std::string& getCurrentPane() const { return currentPane; }
    bool isPaneOpen(const std::string& name) const { return name == currentPane; }
    Widget* getPane(const std::string& name) const;    // also one that is not shown now; only while on screen

    void loadFromXml(const std::string& basePath, const TiXmlElement* element) override;
    void willAppear() override;
    void didDisappear() override;
    void draw() override;
    bool touchDown(const ofPoint& point) override;
    void update(double elapsedMs) override;

    void layoutWillChange(ChangeWidgetController* controller, const std::string& name) override;
    void layoutDidChange(ChangeWidgetController* controller, const std::string& name) override;
    Widget* getLayout(ChangeWidgetController* controller, const std::string& name) override;
    Widget* acquireLayout(ChangeWidgetController* controller, const std::string& name) override;
    void releaseLayout(ChangeWidgetController* controller, const std::string& name) override {}
    bool onEvent(const Event& event) override;
    bool handleCommand(const std::string& name, const std::vector<std::string>& params) override;

    PaneControllerWidgetDelegate* delegate = nullptr;

private:
    void returnPanes();

    std::map<std::string, WidgetPointer<Widget>> panes;    // while shown; all but the current one are no children then
    std::string currentPane;
    std::string initialPane;
    WidgetPointer<Widget> previousPane;
    ChangeWidgetController controller;
    std::string eventName;
    std::string handlerName;
};

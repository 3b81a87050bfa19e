#pragma once

#include "core/EventDispatcher.h"
#include "ui/ChangeWidgetController.h"
#include "ui/Layout.h"

#include <string>
#include <vector>

class JButton;

// "PlayMenuLandscape": the choice of what to play. The buttons "item_..." in the groups "button_..." of its layout send
// it "on_right" with the name of a screen, which then shows in the widget "right" and hears commands as
// "cur_sublayout". The groups are hidden at first: animations in the layout bring them in.
class PlayMenuLandscape : public Layout, public EventListener, public ChangeWidgetControllerDelegate
{
public:
    PlayMenuLandscape();

    void loadDeferred(LoadQueue& queue) override;    // the page, too
    void willAppear() override;
    void didAppear() override;
    void didDisappear() override;
    void update(double elapsedMs) override;
    bool handleCommand(const std::string& name, const std::vector<std::string>& params) override;
    bool onEvent(const Event& event) override;

private:
    void layoutWillChange(ChangeWidgetController* controller, const std::string& name) override;
    void layoutDidChange(ChangeWidgetController* controller, const std::string& name) override {}
    Widget* getLayout(ChangeWidgetController* controller, const std::string& name) override;
    Widget* acquireLayout(ChangeWidgetController* controller, const std::string& name) override;
    void releaseLayout(ChangeWidgetController* controller, const std::string& name) override;

    void openPage(const std::string& name);
    void markItem();

    ChangeWidgetController pages;
    std::string nextPage;    // that the player chose, until its pictures are there
    Preparation preparation;
    std::string currentPage;                   // "" while the menu is not shown
    std::string savedPage = "MainGameMenu";    // that the player left open
    std::vector<JButton*> items;
};

#pragma once

#include "core/EventDispatcher.h"
#include "ui/WidgetPointer.h"

#include <deque>
#include <map>
#include <string>

class Label;

namespace qv_directmatch
{

struct TutorialStep
{
    bool shown = false;
    bool autoHide = false;    // after a while; else the game hides it
    std::string text;
};

// Short messages, each shown once, when the player first meets what it explains. The tool bar makes room for them: the
// layout moves both when it hears "e_bj_hide_tool_bar", "e_bj_show_tutorial"..., and answers once they have arrived.
class Tutorial : public EventListener
{
public:
    void setup();    // nothing is shown yet
    void requestStep(const std::string& name);
    void hideStep(const std::string& name);

    bool isActive() const;                    // also while the tool bar is on its way
    const std::string& activeStep() const;    // "" when it is not active
    bool slowsGame() const;                   // while there is something to read that goes by itself
    bool wasShown(const std::string& name) const;

    bool onEvent(const Event& event) override;

    std::map<std::string, TutorialStep> steps;

private:
    enum State
    {
        Shown,
        Hidden,
        Changing
    };

    void clear();
    void attachPopup();
    void showNextStep();
    void showToolBar();
    void hideToolBar();
    bool hidesByItself(const std::string& name) const;

    std::deque<std::string> queue;
    std::string currentStep;
    State popupState = Hidden;
    State toolBarState = Shown;
    WidgetPointer<Label> popup;    // "tutorial" on the screen
};

}

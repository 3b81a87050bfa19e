#pragma once

#include "core/EventDispatcher.h"
#include "ui/CommandWidget.h"

// "ResetControl": an invisible switch between the usual look of a screen and the one in which games can be started
// over. <ResetControl handler="reset" container="tiles" showStartup="0" show="e_show_reset" hide="e_hide_reset"/> Its
// commands: "toggle", "show", "hide", and "eff_start" and "eff_finished" from the animations that the two events start:
// while one of them runs the switch stays as it is.
class ResetControl : public CommandWidget
{
public:
    void loadFromXml(const std::string& basePath, const TiXmlElement* element) override;
    void willAppear() override;
    bool handleCommand(const std::string& name, const std::vector<std::string>& params) override;

protected:
    void addResetTarget(Widget* widget);

private:
    void collectTargets();    // the widgets "reset" in the children of the container
    void show() { change(true, showEvent); }
    void hide() { change(false, hideEvent); }
    void change(bool toShown, const std::string& event);

    std::string containerName;
    std::string showEvent, hideEvent;    // sent on a change, with the word "play"
    bool shownAtStart = false;
    bool shown = false;
    int runningEffects = 0;
};

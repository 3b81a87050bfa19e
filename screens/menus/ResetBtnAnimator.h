#pragma once

#include "ui/CommandWidget.h"
#include "ui/animation/EffectorGroup.h"

#include <string>
#include <vector>

// "ResetBtnAnim": slides buttons in and out on the commands "toggle", "show" and "hide" to its handler name: those of
// packages that are open. Names are looked for on the whole screen.
// <ResetBtnAnim handler="reset"><Victim name="reset_1" name_episode="quest_1" offset_y="-40" duration="0.2"
// delayShow="0"/></ResetBtnAnim>
class ResetBtnAnimator : public CommandWidget
{
public:
    void loadFromXml(const std::string& basePath, const TiXmlElement* element) override;
    void willAppear() override;
    void update(double elapsedMs) override;
    bool handleCommand(const std::string& name, const std::vector<std::string>& params) override;

private:
    struct Victim
    {
        std::string name;
        std::string package;
        ofPoint offset;    // of its place while it is hidden
        float duration = 0, showDelay = 0, hideDelay = 0;
        ofPoint home;    // its place while it is shown
        WidgetPointer<Widget> widget;
    };
    void findVictims();
    void slide();

    std::vector<Victim> victims;
    EffectorGroup movements;
    bool shownAtStart = false;
    bool shown = false;
    bool found = false;
};

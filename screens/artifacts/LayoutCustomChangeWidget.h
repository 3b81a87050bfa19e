#pragma once

#include "ui/Layout.h"

#include <string>

// A screen that shows another one inside itself, in its widget "left" or "right", in place of "group_left" or
// "group_right". The commands "on_left" and "on_right" open it by its name; it hears commands as "cur_sublayout".
// "back" closes it or, when there is none, goes back from this screen.
class LayoutCustomChangeWidget : public Layout
{
public:
    void didDisappear() override;
    bool handleCommand(const std::string& name, const std::vector<std::string>& params) override;

protected:
    void openSubLayout(const std::string& name, const std::string& side);

private:
    void closeSubLayout();

    std::string subLayoutName;    // "" while there is none
    WidgetPointer<Widget> coveredGroup;
};

#pragma once

#include "ui/Layout.h"
#include "ui/WidgetPointer.h"

#include <array>

// "LayoutHint1": shows an element that can be made next, the one of the message "HINT_ELEMENT" or else the same as the
// last time. It stands in "result", the sentence "whatif" names it, "glow" turns, "e1" and "e2" pulse.
class LayoutHint1 : public Layout
{
public:
    void willAppear() override;
    void didDisappear() override;
    void update(double elapsedMs) override;
    bool handleCommand(const std::string& name, const std::vector<std::string>& params) override;

private:
    std::string takeElement();

    std::string sentence;             // with a place for the element's name
    WidgetPointer<Widget> element;    // its picture
    double time = 0;
};

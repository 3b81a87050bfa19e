#pragma once

#include "ui/widgets/JButton.h"

#include <vector>

// "TabWidget": of the buttons in it, one is selected. The first one is clicked each time it is shown.
class TabWidget : public Widget, public JButtonDelegate
{
public:
    using Widget::Widget;
    void willAppear() override;
    void buttonClicked(JButton* button) override;
};

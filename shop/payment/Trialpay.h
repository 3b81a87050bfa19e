#pragma once

#include "ui/Widget.h"
#include "ui/widgets/JButton.h"

// "Trialpay": its button "btn" opens the offer wall in the browser. Hidden where there is none.
class Trialpay : public Widget, public JButtonDelegate
{
public:
    using Widget::Widget;
    void willAppear() override;
    void buttonClicked(JButton* button) override;
};

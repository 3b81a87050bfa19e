#pragma once

#include "core/EventDispatcher.h"
#include "ui/widgets/JButton.h"

// "CloudSyncControl": the button "cloud", which takes the saves to the cloud or back, with an image "badge" that draws
// attention to it until it is used. Hidden where the game has no cloud.
class CloudSyncControl : public Widget, public JButtonDelegate, public EventListener
{
public:
    using Widget::Widget;
    void willAppear() override;
    void update(double elapsedMs) override;
    void buttonClicked(JButton* button) override;
    bool onEvent(const Event& event) override;    // the server may have switched the cloud on
    void setButtonDelegate(JButtonDelegate* delegate, bool recursive) override {}    // its button is its own

private:
    void updateBadge();

    JButton* button = nullptr;
    double msOnTheWay = 0;
};

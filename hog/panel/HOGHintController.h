#pragma once

#include "core/EventDispatcher.h"
#include "ui/Dialog.h"
#include "ui/widgets/JButton.h"

class Commodity;

// "HOGHintController": the button "btn" asks for a hint, "count" tells how many the player has. Without any it leads to
// the shop. <HOGHintController name="hint" commodity="hog_hint">
class HOGHintController : public Widget, public JButtonDelegate, public DialogDelegate, public EventListener
{
public:
    using Widget::Widget;

    void loadFromXml(const std::string& basePath, const TiXmlElement* element) override;
    void willAppear() override;
    void willDisappear() override;
    void buttonClicked(JButton* button) override;
    void dialogClosed(Dialog* dialog, DialogTag tag) override;
    bool onEvent(const Event& event) override;

private:
    void updateCount();

    Commodity* commodity = nullptr;    // null when there is none of that name
};

/*
 * A widget that fills one of its child labels and keeps no more than that label's name, as the
 * player is looked up anew for each greeting.
 */
#pragma once

#include "core/EventDispatcher.h"
#include "ui/Widget.h"

// Greets the player by name.
// <UserName widget="greeting"><Text name="greeting"/></UserName>
class UserName : public Widget, public EventListener
{
public:
    using Widget::Widget;

    void loadFromXml(const std::string& basePath, const TiXmlElement* element) override;
    void willAppear() override;
    bool onEvent(const Event& event) override;

private:
    void greet();

    std::string labelName = "txt";
};

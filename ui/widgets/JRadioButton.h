#pragma once

#include "core/EventDispatcher.h"
#include "ui/widgets/JCheckButton.h"

// "RadioButton": a check button that can only be switched off by another one of its group on the same screen.
// <RadioButton layout="current" group="speed">
class JRadioButton : public JCheckButton, public EventListener
{
public:
    explicit JRadioButton(const std::string& name = "");

    void completeChange(bool accepted) override;
    void loadFromXml(const std::string& basePath, const TiXmlElement* element) override;
    bool onEvent(const Event& event) override;    // "event_radio_button_change"

protected:
    bool canChange() const override;

private:
    std::string layoutName;
    std::string group;
};

#pragma once

#include "ui/widgets/JButton.h"

#include <functional>

class JCheckButton;

class JCheckButtonDelegate
{
public:
    virtual ~JCheckButtonDelegate() = default;
    // Answer with complete(true) or complete(false), now or later; it does nothing once the button has gone.
    virtual void confirmChange(JCheckButton* button, std::function<void(bool accepted)> complete) = 0;
};

// "CheckButton": on or off, shown by its children "on" and "off". Its delegate has to agree to each change.
class JCheckButton : public JButton
{
public:
    enum CheckState
    {
        On = 0,
        TurningOff = 1,
        Off = 2,
        TurningOn = 3
    };

    using JButton::JButton;

    void requestChange();
    virtual void completeChange(bool accepted);    // nothing unless a change is pending
    void updateStateImages();                      // after setting `state`

    void loadFromXml(const std::string& basePath, const TiXmlElement* element) override;
    void willAppear() override;
    bool touchDown(const ofPoint& point) override;
    void notifyClicked() override;

    CheckState state = Off;
    JCheckButtonDelegate* checkDelegate = nullptr;    // none: every change is accepted
    bool readOnly = false;

protected:
    void performClick() override;
    virtual bool canChange() const;
    bool isPending() const { return state == TurningOff || state == TurningOn; }
};

/*
 * Takes each change of a two-state button through a pending state. A click moves On to TurningOff,
 * or any other state to TurningOn, then notifyClicked asks the delegate and completeChange settles
 * the answer. While the answer is awaited, canChange refuses further presses, so one change is
 * decided at a time.
 */
#include "ui/widgets/JCheckButton.h"

#include "core/Xml.h"

void JCheckButton::loadFromXml(const std::string& basePath, const TiXmlElement* element)
{
    JButton::loadFromXml(basePath, element);
    // The layout can only add the restriction: a readOnly that code set before stays true.
    readOnly |= getXmlAttributeBool(element, "read_only");
}

void JCheckButton::willAppear()
{
    updateStateImages();
    JButton::willAppear();
}

void JCheckButton::updateStateImages()
{
    Widget* on = findChild("on");
    Widget* off = findChild("off");
    if (!on || !off)
        return;
    // A change that waits for an answer shows the old state, faded.
    const bool isOn = state == On || state == TurningOff;
    for (const auto& [look, visible] : {std::pair(on, isOn), std::pair(off, !isOn)})
    {
        look->setVisible(visible);
        look->setAlpha(visible && isPending() ? 0.5f : 1);
    }
}

bool JCheckButton::canChange() const
{
    return !readOnly && !isPending();
}

bool JCheckButton::touchDown(const ofPoint& point)
{
    return canChange() && JButton::touchDown(point);
}

void JCheckButton::performClick()
{
    if (!canChange())
        return;
    // This has to come before the base runs the click, since completeChange does nothing unless a
    // change is already pending.
    state = state == On ? TurningOff : TurningOn;
    updateStateImages();
    JButton::performClick();
}

void JCheckButton::notifyClicked()
{
    requestChange();
}

void JCheckButton::requestChange()
{
    if (!checkDelegate)
        return completeChange(true);
    checkDelegate->confirmChange(this,
                                 [button = WidgetPointer<JCheckButton>(this)](bool accepted)
                                 {
                                     if (button)
                                         button->completeChange(accepted);
                                 });
}

void JCheckButton::completeChange(bool accepted)
{
    // A refusal goes back to where the click began: TurningOff with false is On again.
    if (state == TurningOff)
        state = accepted ? Off : On;
    else if (state == TurningOn)
        state = accepted ? On : Off;
    updateStateImages();
}

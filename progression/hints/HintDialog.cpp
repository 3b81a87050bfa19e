/*
 * Places a popup so that its anchor meets the middle of a button's upper edge, and tells which
 * hint an event names. Having a parent is what counts as shown, so showAbove ends by joining the
 * screen and hide begins by leaving it.
 */
#include "progression/hints/HintDialog.h"

#include "framework/ScreenMetrics.h"

#include <algorithm>

int getHintKind(const Event& useHint)
{
    const auto* good = useHint.data.as<std::string>();
    for (const int kind : {1, 2, 3})
        if (good && *good == "hint" + std::to_string(kind))
            return kind;
    return 0;
}

HintDialog::HintDialog(const std::string& layoutFile) : Dialog("hint_dialog")
{
    setXmlFile(layoutFile);
}

void HintDialog::showAbove(const Widget* button, Widget& screen)
{
    willAppear();
    const Widget *anchor = findChild("anchor"), *frame = findChild("bkg", true);
    if (anchor && button && frame)
    {
        const ofPoint top = button->getGlobalTransform().transformPoint({button->getRect().width / 2, 0, 0});
        // Where the dialog's own origin must go, in the screen's coordinates, for the anchor to
        // lie on the button.
        const ofPoint wanted = screen.getGlobalTransform().invert().transformPoint(top) - anchor->getPosition();
        const float margin = 10, room = ScreenMetrics::instance().designWidth - frame->getRect().width - margin;
        // On a width of 1000 a frame of 300 leaves room up to 690, so a wanted 800 becomes 690.
        // The inner max keeps the bounds in order when the frame is too wide.
        const float x = std::clamp(wanted.x, margin, std::max(margin, room));
        // The tail makes up for what the clamp took, here 110 to the right, and so still points at
        // the button.
        if (Widget* tail = findChild("bkg_tail", true))
            tail->setPositionXY(anchor->getPosition().x - tail->getRect().width / 2 + wanted.x - x,
                                tail->getPosition().y);
        setPositionXY(x, wanted.y);
    }
    const int aboveTutorials = 3000;
    screen.addChild(this, aboveTutorials);
}

void HintDialog::hide()
{
    if (!isShown())
        return;
    removeFromParent();
    didDisappear();
}

void HintDialog::willAppear()
{
    Dialog::willAppear();
    sendEvent("event_open_hint_dialog", this);
}

bool HintDialog::touchDown(const ofPoint& point)
{
    Dialog::touchDown(point);
    return true;
}

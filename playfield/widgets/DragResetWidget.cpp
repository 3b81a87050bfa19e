/*
 * Lets the player drag a knob to a target and, after a confirmation, resets a game and starts it
 * again. `state` leads from Idle to Dragging, then to Asking if the knob is dropped near the
 * target, or else to GlidingBack. The dialog's answer resets at once or sends the knob home.
 * Meanwhile update() moves the gliding knob and fades another child by its distance.
 */
#include "playfield/widgets/DragResetWidget.h"

#include "core/Application.h"
#include "core/Xml.h"
#include "game/state/GameFlow.h"
#include "ui/JMessageBox.h"
#include "ui/Screens.h"

#include <cmath>

static float getDistance(const Widget& a, const Widget& b)
{
    // Only the horizontal distance counts, as a drag moves the knob along x alone.
    return std::abs(a.getRect().getCenter().x - b.getRect().getCenter().x);
}

void DragResetWidget::loadFromXml(const std::string& basePath, const TiXmlElement* element)
{
    Widget::loadFromXml(basePath, element);
    knob = findChild(getXmlAttribute(element, "drag"));
    target = findChild(getXmlAttribute(element, "target"));
    fader = findChild(getXmlAttribute(element, "alpha"));
    package = getXmlAttribute(element, "reset");
    threshold = getXmlAttributeFloat(element, "threshold");
}

void DragResetWidget::willAppear()
{
    Widget::willAppear();
    if (knob)
        home = knob->getPosition();
    // A threshold of 1 or less is replaced by three tenths of the target's width: 200 gives 60.
    if (target && threshold <= 1)
        threshold = target->getRect().width * 3 / 10;
}

bool DragResetWidget::touchDown(const ofPoint& point)
{
    if (!knob || !target || state != Idle || !knob->getRect().inside(toLocal(point)))
        return Widget::touchDown(point);
    // Keeps the knob from jumping under the finger: with the knob at x 100 and a touch at 110 the
    // offset is -10, so a move to 150 puts it at 140.
    grabOffset = knob->getPosition() - point;
    state = Dragging;
    return true;
}

bool DragResetWidget::touchMoved(const ofPoint& point)
{
    if (state == Dragging)
        knob->setPositionXY(grabOffset.x + point.x, home.y);
    return Widget::touchMoved(point);
}

bool DragResetWidget::touchUp(const ofPoint& point)
{
    if (state == Dragging && getDistance(*knob, *target) < threshold)
    {
        // Set before the dialog opens, so that dialogClosed() has the last word on the state.
        state = Asking;
        askBeforeDeleting(this, 0, "MESSAGEBOX_RESET_CONFIRM");
    }
    else if (state == Dragging)
        state = GlidingBack;
    return Widget::touchUp(point);
}

void DragResetWidget::touchCancelled(const ofPoint& point)
{
    if (state == Dragging)
        state = GlidingBack;
    Widget::touchCancelled(point);
}

void DragResetWidget::update(double elapsedMs)
{
    if (state == GlidingBack)
        glideBack(elapsedMs);
    // The knob needs no check, since touchDown() leaves Idle only with a knob and a target. At a
    // fader width of 120, a distance of 30 gives alpha 0.25.
    if (state != Idle && fader)
    {
        const float distance = getDistance(*knob, *fader), width = fader->getRect().width;
        fader->setAlpha(distance < width ? distance / width : 1);
    }
    Widget::update(elapsedMs);
}

void DragResetWidget::glideBack(double elapsedMs)
{
    const float way = home.x - knob->getPosition().x;
    if (std::abs(way) > 1)
    {
        // In 16 ms the knob covers 16 percent of what is left, so 100 becomes 84; from 100 ms on
        // it covers all. As such steps keep shrinking, the last unit is skipped by setting the
        // knob home.
        const float share = std::min(elapsedMs / 100, 1.0);    // of the rest, so that it slows down
        knob->setPositionXY(knob->getPosition().x + way * share, home.y);
        return;
    }
    knob->setPosition(home);
    state = Idle;
}

void DragResetWidget::dialogClosed(Dialog* dialog, DialogTag)
{
    const auto* box = dynamic_cast<JMessageBox*>(dialog);
    if (!box)
        return;
    // Holds for any answer but the left button, which puts the knob home without a glide.
    state = GlidingBack;
    if (box->getResult() == JMessageBox::LeftButton)
    {
        knob->setPosition(home);
        state = Idle;
        resetGame();
    }
}

void DragResetWidget::resetGame()
{
    GameFlow& flow = *gameFlow();
    // The reset comes first, so that the episode is played from the state it leaves.
    flow.resetGame(package);
    flow.setCurrentGame(package);
    Application::instance()->handleCommand("play_episode", {package, "", "1"});
}

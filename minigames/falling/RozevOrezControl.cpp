// The pointer steers the falling tile, and turns the pages of the tutorial.
#include "minigames/falling/RozevOrez.h"

#include <utility>

bool RozevOrez::touchDown(const ofPoint& point)
{
    if (Widget::touchDown(point))
        return true;
    const ofPoint place = toLocal(point);
    const bool isForUs = getBounds().inside(place) || tutorial.isShowing();    // its messages reach beyond the field
    return isForUs && pressAt(place.x, place.y);
}

bool RozevOrez::touchMoved(const ofPoint& point)
{
    const bool taken = Widget::touchMoved(point);
    const ofPoint place = toLocal(point);
    // dragTo stands before the || because otherwise a move that the base class took would not
    // steer the tile.
    return dragTo(place.x, place.y) || taken;
}

bool RozevOrez::touchUp(const ofPoint& point)
{
    const bool taken = Widget::touchUp(point);
    const ofPoint place = toLocal(point);
    return releaseAt(place.x, place.y) || taken;
}

bool RozevOrez::pressAt(int x, int y)
{
    // Set even during a pause, since the tutorial gets its touch on release and releaseAt passes
    // on no release without a press.
    pressed = true;
    if (isPaused())
        return phase == Playing && tutorial.isShowing();
    if (phase == Playing)
        fallingTile.press(x, y);
    return true;
}

bool RozevOrez::dragTo(int x, int y)
{
    if (isPaused() || !fallingTile.drag(x, y))
        return false;
    pace.countHardDrop();
    return true;
}

bool RozevOrez::releaseAt(int x, int y)
{
    const bool wasPressed = std::exchange(pressed, false);
    // The tutorial comes before the swap: a touch that it takes must not also swap the element.
    if (!wasPressed || phase != Playing || tutorialTouch())
        return true;
    if (!isPaused() && fallingTile.release(x, y))
        swapFallingElement();
    return true;
}

bool RozevOrez::tutorialTouch()
{
    if (!tutorial.touch())
        return false;
    // Once the tutorial has closed, the game goes on. The spawn does nothing if an element is
    // falling already.
    if (!tutorial.isShowing())
    {
        resume();
        spawnNextElement();
    }
    return true;
}

/*
 * Keeps a tile's logical position apart from its picture: the position jumps, and the picture
 * trails behind by a lag that shrinks in update(). draw() adds that lag for the moment of drawing,
 * so game rules never see it.
 */
#include "minigames/falling/RenderedFallingElement.h"

#include "media/graphic/Effectors.h"
#include "minigames/MatchElements.h"
#include "minigames/TileWidget.h"

#include <algorithm>
#include <cmath>
#include <utility>

RenderedFallingElement::RenderedFallingElement(const RozevOrezElement* element)
{
    setElement(element);
}

void RenderedFallingElement::setElement(const RozevOrezElement* newElement)
{
    auto widget = newElement ? std::make_unique<TileWidget>(newElement->definition.name) : nullptr;
    // Kept as a plain pointer, because show() takes over the widget in the next line.
    tile = widget.get();
    show(newElement, std::move(widget));
}

void RenderedFallingElement::markReplaced()
{
    flags |= Replaced;
    replacedTime = 0;
}

void RenderedFallingElement::glideTo(const ofPoint& place, float speed)
{
    glideSpeed = lag == ofPoint() ? speed : std::max(glideSpeed, speed);
    // Has to come before setPosition(), which overwrites the old position. Adding to the lag that
    // is left keeps the picture where it is, without a jump.
    lag = lag + position - place;
    setPosition(place);
}

void RenderedFallingElement::update(float seconds)
{
    RenderedElement::update(seconds);
    if (busyTime > 0)
        busyTime -= seconds;
    replacedTime += seconds;

    const float left = std::hypot(lag.x, lag.y), way = glideSpeed * seconds;
    // With 30 units left and 10 to go in this frame, the lag is scaled by 2/3 to 20. It ends at
    // exactly zero and cannot overshoot.
    lag = left > way ? lag * (1 - way / left) : ofPoint();
}

void RenderedFallingElement::draw()
{
    const ofPoint place = position;
    position = place + lag;
    Graphic::draw();
    position = place;
}

void RenderedFallingElement::drawWidget()
{
    const auto isNear = [](float value, float usual) { return std::abs(value - usual) < 0.2f; };
    tile->showsName = isNear(scaleX, 1) && isNear(scaleY, 1) && isNear(std::sin(rotation), 0);
    RenderedElement::drawWidget();
}

// The ghost

static constexpr int ghostAlpha = 50;

RenderedFallingElementAim::RenderedFallingElementAim(const RozevOrezElement* element) : RenderedFallingElement(element)
{
    setAlpha(ghostAlpha);
}

void RenderedFallingElementAim::setAimShown(bool show)
{
    // Callers may repeat the same wish without starting the fade again.
    if (show == shown)
        return;
    shown = show;
    finishEffectors();
    runEffector(new graphic::AlphaEffector(0, 0.3f, false, show ? 0 : ghostAlpha, show ? ghostAlpha : 0));
}

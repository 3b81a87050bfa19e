#include "minigames/falling/RenderedFallingElement.h"

#include "framework/Graphics.h"
#include "framework/ScreenMetrics.h"
#include "media/graphic/Effectors.h"
#include "minigames/MatchElements.h"
#include "minigames/TileWidget.h"

#include <algorithm>
#include <cmath>

RenderedFallingElement::RenderedFallingElement(const RozevOrezElement* element)
{
    setElement(element);
}

RenderedFallingElement::~RenderedFallingElement() = default;

void RenderedFallingElement::setElement(const RozevOrezElement* newElement)
{
    element = newElement;
    widget = element ? std::make_unique<TileWidget>(getName()) : nullptr;
    if (widget)
        widget->willAppear();
}

const std::string& RenderedFallingElement::getName() const
{
    static const std::string none;
    return element ? element->definition.name : none;
}

void RenderedFallingElement::markReplaced()
{
    flags |= Replaced;
    replacedTime = 0;
}

void RenderedFallingElement::glideTo(const ofPoint& place, float speed)
{
    glideSpeed = lag == ofPoint() ? speed : std::max(glideSpeed, speed);
    lag = lag + position - place;
    setPosition(place);
}

int RenderedFallingElement::getWidth() const
{
    return widget ? static_cast<int>(widget->getBounds().width) : 0;
}

int RenderedFallingElement::getHeight() const
{
    return widget ? static_cast<int>(widget->getBounds().height) : 0;
}

void RenderedFallingElement::update(float seconds)
{
    Graphic::update(seconds);
    if (busyTime > 0)
        busyTime -= seconds;
    replacedTime += seconds;
    if (widget)
        widget->update(seconds * 1000);

    const float left = std::hypot(lag.x, lag.y), way = glideSpeed * seconds;
    lag = left > way ? lag * (1 - way / left) : ofPoint();
}

void RenderedFallingElement::draw()
{
    const ofPoint place = position;
    position = place + lag;
    Graphic::draw();
    position = place;
}

void RenderedFallingElement::drawSelf()
{
    if (!widget)
        return;
    const auto isNear = [](float value, float usual) { return std::abs(value - usual) < 0.2f; };
    widget->showsName = isNear(scaleX, 1) && isNear(scaleY, 1) && isNear(std::sin(rotation), 0);

    const float contentScale = ScreenMetrics::instance().contentScale;
    ofPushColorFactor(color.r, color.g, color.b, color.a);
    ofPushMatrix();
    ofTranslate(getWidth() / -2.0f * contentScale, getHeight() / -2.0f * contentScale);
    widget->drawContent();
    ofPopMatrix();
    ofPopColorFactor();
}

// The ghost

static constexpr int ghostAlpha = 50;

RenderedFallingElementAim::RenderedFallingElementAim(const RozevOrezElement* element) : RenderedFallingElement(element)
{
    setAlpha(ghostAlpha);
}

void RenderedFallingElementAim::setAimShown(bool show)
{
    if (show == shown)
        return;
    shown = show;
    finishEffectors();
    runEffector(new graphic::AlphaEffector(0, 0.3f, false, show ? 0 : ghostAlpha, show ? ghostAlpha : 0));
}

void setDisplayWidth(graphic::Graphic& graphic, float pixels)
{
    graphic.setScaleX(pixels / graphic.getWidth());
}

void setDisplayHeight(graphic::Graphic& graphic, float pixels)
{
    graphic.setScaleY(pixels / graphic.getHeight());
}

#include "minigames/RenderedElement.h"

#include "framework/Graphics.h"
#include "framework/ScreenMetrics.h"
#include "game/widgets/ElementWidget.h"
#include "minigames/MatchElements.h"

#include <utility>

RenderedElement::~RenderedElement() = default;

void RenderedElement::show(const RozevOrezElement* newElement, std::unique_ptr<ElementWidget> newWidget)
{
    element = newElement;
    widget = std::move(newWidget);
    if (widget)
        widget->willAppear();
}

const std::string& RenderedElement::getName() const
{
    static const std::string none;
    return element ? element->definition.name : none;
}

int RenderedElement::getWidth() const
{
    return widget ? static_cast<int>(widget->getBounds().width) : 0;
}

int RenderedElement::getHeight() const
{
    return widget ? static_cast<int>(widget->getBounds().height) : 0;
}

void RenderedElement::update(float seconds)
{
    Graphic::update(seconds);
    if (widget)
        widget->update(seconds * 1000);
}

void RenderedElement::drawSelf()
{
    if (!widget)
        return;
    const float contentScale = ScreenMetrics::instance().contentScale;
    ofPushColorFactor(color.r, color.g, color.b, color.a);
    ofPushMatrix();
    ofTranslate(getWidth() / -2.0f * contentScale, getHeight() / -2.0f * contentScale);
    drawWidget();
    ofPopMatrix();
    ofPopColorFactor();
}

void RenderedElement::drawWidget()
{
    widget->drawContent();
}

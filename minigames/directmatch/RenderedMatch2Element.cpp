#include "minigames/directmatch/RenderedMatch2Element.h"

#include "framework/Graphics.h"
#include "framework/ScreenMetrics.h"
#include "minigames/TileWidget.h"

#include <algorithm>
#include <cmath>

namespace qv_directmatch
{

RenderedMatch2Element::RenderedMatch2Element(const RozevOrezElement& element, bool isResult) : isResult(isResult)
{
    setElement(&element);
}

RenderedMatch2Element::~RenderedMatch2Element() = default;

void RenderedMatch2Element::setElement(const RozevOrezElement* newElement)
{
    element = newElement;
    widget.reset();
    tile = nullptr;
    if (!element)
        return;

    if (isResult)
    {
        constexpr float baseWidth = 66;    // larger than a tile: it passes, and everybody is to see what it was
        widget = std::make_unique<ElementWidget>(getName());
        const ofRectangle size = widget->getRect();
        widget->setRect({0, 0, baseWidth, size.width > 0 ? baseWidth * size.height / size.width : baseWidth});
    }
    else
    {
        auto made = std::make_unique<TileWidget>(getName());
        tile = made.get();
        widget = std::move(made);
        edge = holdImage("match/tile_glow.png");
        halo = holdImage("effects/halo.png");
    }
    widget->willAppear();
}

const std::string& RenderedMatch2Element::getName() const
{
    static const std::string none;
    return element ? element->definition.name : none;
}

int RenderedMatch2Element::getWidth() const
{
    return widget ? static_cast<int>(widget->getBounds().width) : 0;
}

int RenderedMatch2Element::getHeight() const
{
    return widget ? static_cast<int>(widget->getBounds().height) : 0;
}

void RenderedMatch2Element::update(float seconds)
{
    Graphic::update(seconds);
    if (widget)
        widget->update(seconds * 1000);

    constexpr float glowTime = 0.15f;
    glowing = glowing && !areEffectorsFinished();
    glowStrength = std::clamp(glowStrength + (glowing ? seconds : -seconds) / glowTime, 0.0f, 1.0f);
}

void RenderedMatch2Element::drawSelf()
{
    if (!widget)
        return;

    const float contentScale = ScreenMetrics::instance().contentScale;
    ofPushColorFactor(color.r, color.g, color.b, color.a);
    ofPushMatrix();
    ofTranslate(getWidth() / -2.0f * contentScale, getHeight() / -2.0f * contentScale);
    if (tile)
        tile->showsName = std::abs(scaleX - 1) < 0.15f && std::abs(scaleY - 1) < 0.15f && effectors.empty();
    widget->drawContent();
    if (edge && glowStrength > 0)
    {
        ofSetColor(255, 255, 255, 255 * glowStrength);
        edge->draw(0, 0, getWidth(), getHeight());
    }
    ofPopMatrix();
    ofPopColorFactor();
}

void RenderedMatch2Element::drawLight()
{
    const float strength = std::max(light, glowStrength * 0.7f);
    if (!halo || strength <= 0)
        return;
    const float size = 96 * std::max(scaleX, scaleY), globe = 4;    // which stands above the tile's middle
    ofEnableAdditiveBlending();
    ofSetColor(255, 255, 255, 255 * strength);
    halo->draw(position.x - size / 2, position.y - globe - size / 2, size, size);
    ofEnableAlphaBlending();
}

}

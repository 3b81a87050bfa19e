/*
 * Shows one element either as a tile with glow and halo or as a larger result without them.
 * setElement() chooses the widget and pictures, update() fades the glow in and out, and
 * drawWidget() and drawLight() read its strength.
 */
#include "minigames/directmatch/RenderedMatch2Element.h"

#include "framework/Graphics.h"
#include "minigames/TileWidget.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace qv_directmatch
{

RenderedMatch2Element::RenderedMatch2Element(const RozevOrezElement& element, bool isResult) : isResult(isResult)
{
    setElement(&element);
}

void RenderedMatch2Element::setElement(const RozevOrezElement* newElement)
{
    // Points into a widget owned elsewhere, so it is cleared before show() replaces that widget,
    // and stays null for a result.
    tile = nullptr;
    if (!newElement)
        return show(nullptr, nullptr);

    const std::string& name = newElement->definition.name;
    if (isResult)
    {
        constexpr float baseWidth = 66;    // larger than a tile: it passes, and everybody is to see what it was
        auto widget = std::make_unique<ElementWidget>(name);
        const ofRectangle size = widget->getRect();
        // Keeps the proportions: a widget of 50 by 75 becomes 66 by 99. One without a width
        // becomes a square.
        widget->setRect({0, 0, baseWidth, size.width > 0 ? baseWidth * size.height / size.width : baseWidth});
        return show(newElement, std::move(widget));
    }
    auto widget = std::make_unique<TileWidget>(name);
    tile = widget.get();
    edge = holdImage("match/tile_glow.png");
    halo = holdImage("effects/halo.png");
    show(newElement, std::move(widget));
}

void RenderedMatch2Element::update(float seconds)
{
    RenderedElement::update(seconds);
    constexpr float glowTime = 0.15f;
    // The glow starts to fade with the first update that finds the effectors finished. A full
    // change takes 0.15 s, so a frame of 0.03 s shifts the strength by 0.2.
    glowing = glowing && !areEffectorsFinished();
    glowStrength = std::clamp(glowStrength + (glowing ? seconds : -seconds) / glowTime, 0.0f, 1.0f);
}

void RenderedMatch2Element::drawWidget()
{
    // The name appears only on a tile near its natural size that has no effectors.
    if (tile)
        tile->showsName = std::abs(scaleX - 1) < 0.15f && std::abs(scaleY - 1) < 0.15f && effectors.empty();
    RenderedElement::drawWidget();
    if (edge && glowStrength > 0)
    {
        ofSetColor(255, 255, 255, 255 * glowStrength);
        edge->draw(0, 0, getWidth(), getHeight());
    }
}

void RenderedMatch2Element::drawLight()
{
    // The stronger source wins instead of both adding up: a full glow gives 0.7, which a light of
    // 1 outshines.
    const float strength = std::max(light, glowStrength * 0.7f);
    if (!halo || strength <= 0)
        return;
    const float size = 96 * std::max(scaleX, scaleY), globe = 4;    // which stands above the tile's middle
    ofEnableAdditiveBlending();
    ofSetColor(255, 255, 255, 255 * strength);
    // Uses the position on the field, unlike the edge, which is drawn in the tile's own
    // coordinates.
    halo->draw(position.x - size / 2, position.y - globe - size / 2, size, size);
    ofEnableAlphaBlending();
}

}

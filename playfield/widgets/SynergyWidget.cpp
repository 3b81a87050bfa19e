/*
 * Shows the light power and lets a loss be seen as it happens. A change of power only records
 * where to start and where to end; the second event sets off the glide. From then on update()
 * moves the shown value towards the target, until the widget disappears.
 */
#include "playfield/widgets/SynergyWidget.h"

#include "game/state/Light.h"
#include "ui/widgets/ProgressBarWidget.h"

#include <algorithm>
#include <cmath>

SynergyWidget::SynergyWidget(const std::string& name) : Widget(name)
{
    EventDispatcher::instance().subscribe("pentagram_power_changed", this);
    EventDispatcher::instance().subscribe("pentagram_power_changed_d", this);
}

void SynergyWidget::loadFromXml(const std::string& basePath, const TiXmlElement* element)
{
    Widget::loadFromXml(basePath, element);
    startPercent = targetPercent = getLightPowerPercent();
    shownPercent = static_cast<float>(startPercent);
}

void SynergyWidget::willAppear()
{
    Widget::willAppear();
    shownPercent = static_cast<float>(startPercent);
    showPercent();
}

void SynergyWidget::willDisappear()
{
    startPercent = targetPercent;
    gliding = false;
    Widget::willDisappear();
}

bool SynergyWidget::onEvent(const Event& event)
{
    if (event.name == "pentagram_power_changed_d")
    {
        gliding = true;
        return false;
    }
    const int former = targetPercent;
    targetPercent = getLightPowerPercent();
    // A loss from 60 to 40 appears at 60 and then sinks; a gain from 40 to 60 appears at 60 at
    // once.
    startPercent = std::max(former, targetPercent);
    return false;
}

void SynergyWidget::update(double elapsedMs)
{
    Widget::update(elapsedMs);
    if (!gliding)
        return;
    // The power keeps the pace independent of the frame length: two frames of 10 ms come as far as
    // one of 20 ms.
    const double share = 1 - std::pow(0.974, elapsedMs * 60 / 1000);    // 2.6 % of the way in a 60th of a second
    shownPercent += (targetPercent - shownPercent) * static_cast<float>(share);
    showPercent();
}

void SynergyWidget::showPercent()
{
    if (auto* mask = findChildOf<ProgressBarWidget>("_mask", false))
        mask->setValue(1 - shownPercent / 100);
}

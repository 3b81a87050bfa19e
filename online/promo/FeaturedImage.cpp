#include "online/promo/FeaturedImage.h"

#include "core/Device.h"
#include "core/EventDispatcher.h"
#include "online/promo/FeaturedManager.h"
#include "ui/animation/Actions.h"
#include "ui/animation/WidgetEffectors.h"

#include <cmath>
#include <numbers>
#include <utility>

static constexpr double effectMs = 1000;

float easeSinePulse(float t)
{
    return std::sin(4 * std::numbers::pi_v<float> * t);
}

float easeBounceSoft(float t)
{
    if (t <= 0.1f)
        return std::sqrt(10 * t);
    const float rest = (t - 0.1f) / 0.9f;
    return 1 + 0.1f * (1 - rest) * easeSinePulse(rest);
}

FeaturedImage::FeaturedImage(const std::string& name) : Widget(name), image(adopt(std::make_unique<JImage>())) {}

void FeaturedImage::willAppear()
{
    Widget::willAppear();
    effectors.clear();
    image->setVisible(false);
    pressed = false;
    if (state != Wait)
        enter(Wait);
}

void FeaturedImage::enter(State next)
{
    state = next;
    elapsed = 0;
    if (next == SlideIn || next == SlideOut)
        slide(next == SlideIn);
    else if (next == Pulse)
        pulse();
}

void FeaturedImage::update(double elapsedMs)
{
    Widget::update(elapsedMs);
    effectors.update(elapsedMs);
    elapsed += elapsedMs;
    const bool isStill = effectors.isFinished();
    if (state == Wait && elapsed > 2000)
        enter(Load);
    else if (state == Load)
        loadNextBanner();
    else if (state == SlideIn && isStill)
        enter(Rest);
    else if ((state == Rest || state == RestAgain) && clicked)
        enter(SlideOut);
    else if (state == Rest && elapsed > 3000)
        enter(Pulse);
    else if (state == Pulse && isStill)
        enter(RestAgain);
    else if (state == RestAgain && elapsed > 7000)
        enter(SlideOut);
    else if (state == SlideOut)
    {
        clicked = false;
        if (isStill)
            enter(Wait);
    }
}

void FeaturedImage::loadNextBanner()
{
    FeaturedManager* const manager = getFeatured();
    if (!manager)
        return;
    image->setVisible(false);
    picture.clear(*image);
    banner = manager->nextBanner();
    if (banner.id.empty())
        return;
    if (!picture.show(*image, banner.image))
        return manager->markBroken(banner.id);
    image->setRect({0, 0, image->getImage()->getWidth(), image->getImage()->getHeight()});
    setSize(image->getBounds());
    enter(SlideIn);
}

void FeaturedImage::slide(bool in)
{
    effectors.clear();
    image->setScale(1);
    const ofPoint place;
    const ofPoint outside(getGlobalTransform().invert().transformPoint({-image->getBounds().width, 0}).x, 0);

    auto move = std::make_unique<EffectorWidgetMove>();
    move->setTarget(image);
    move->from = in ? outside : place;
    move->to = in ? place : outside;
    move->duration = effectMs;
    move->modifier = in ? easeBounceSoft : easeLinear;
    effectors.addEffector(std::move(move));

    auto show = std::make_unique<EffectorWidgetSetVisible>(in);
    show->setTarget(image);
    show->delay = in ? 0 : effectMs;
    effectors.addEffector(std::move(show));
}

void FeaturedImage::pulse()
{
    effectors.clear();
    effectors.addEffector(
        std::make_unique<ActionScale>(image, ofPoint(1, 1, 1), ofPoint(1.05f, 1.05f, 1.05f), effectMs, easeSinePulse));
}

bool FeaturedImage::touchDown(const ofPoint& point)
{
    pressed = isShowing() && image->isVisible() && containsPoint(point);
    return pressed;
}

bool FeaturedImage::touchUp(const ofPoint& point)
{
    if (!std::exchange(pressed, false) || !isShowing() || !containsPoint(point))
        return false;
    if (FeaturedManager* const manager = getFeatured())
        manager->onBannerClick(banner.id);
    sendTextEvent("event_banner_click", this, banner.id);
    Device::instance()->openURL(banner.url);
    clicked = true;
    return true;
}

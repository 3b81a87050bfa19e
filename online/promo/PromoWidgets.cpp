#include "online/promo/PromoWidgets.h"

#include "core/Device.h"
#include "core/Xml.h"
#include "framework/ScreenMetrics.h"
#include "online/promo/PromoManager.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <numbers>

void PromoWidget::holdContent()
{
    PromoManager* const manager = getPromotions();
    if (!manager || hold)
        return;
    manager->holdContent();
    const auto release = [](void*)
    {
        if (PromoManager* const still = getPromotions())
            still->releaseContent();
    };
    hold = std::shared_ptr<void>(manager, release);
}

void PromoWidget::releaseContent()
{
    item = nullptr;
    hold.reset();
}

void PromoWidget::didDisappear()
{
    texts.clear();
    Widget::didDisappear();
    releaseContent();
}

bool PromoWidget::showPicture(const PromoFile* file)
{
    auto* const image = findChildOf<JImage>("promo_image");
    return image && picture.show(*image, file ? file->getFullPath() : "");
}

void PromoWidget::report(const std::string& event) const
{
    if (PromoManager* const manager = getPromotions(); manager && item)
        manager->reportEvent(event, item->getUrl(), &item->link);
}

void PromoWidget::openLink(const std::string& event) const
{
    if (!item)
        return;
    Device::instance()->openURL(item->getUrl());
    report(event);
}

// Main menu

void MainMenuPromoWidget::willAppear()
{
    PromoWidget::willAppear();
    image = findChildOf<JImage>("promo_image");
    pressed = false;
    enter(Choose);
}

void MainMenuPromoWidget::enter(State next)
{
    MainMenuPromoOperator* const chooser = MainMenuPromoOperator::instance();
    const PromoFile* const file = chooser && item ? chooser->getPicture(*item) : nullptr;
    state = file ? next : Choose;
    seconds = 0;
    setVisible(state >= Rest);
    if (image && state != Choose)
        image->setScale(1);
    if (state == Wait && showPicture(file))
    {
        image->setRect({0, 0, image->getImage()->getWidth(), image->getImage()->getHeight()});
        setSize(image->getBounds());
    }
    if (state == Rest)
    {
        getPromotions()->start();    // perhaps there is news by now
        report("promo_2_0_main_menu_promo_showed");
    }
}

void MainMenuPromoWidget::update(double elapsedMs)
{
    PromoWidget::update(elapsedMs);
    if (state == Choose)
    {
        MainMenuPromoOperator* const chooser = MainMenuPromoOperator::instance();
        item = chooser ? chooser->nextItem() : nullptr;
        if (!item)
            return releaseContent();    // the first news of a new player may come at any moment
        holdContent();
        return enter(Wait);
    }

    seconds += static_cast<float>(elapsedMs / 1000);
    move();
    constexpr std::array<float, 7> durations = {0, 2, 1, 3, 3, 7, 1};
    if (seconds >= durations[state])
        enter(state == SlideOut ? Choose : static_cast<State>(state + 1));
}

void MainMenuPromoWidget::move()
{
    const float slid = (std::sin((std::min(seconds, 1.0f) - 0.5f) * std::numbers::pi_v<float>) + 1) / 2;
    if (state == SlideIn)
        slide(slid);
    else if (state == SlideOut)
        slide(1 - slid);
    else if (state == Pulse && image)
    {
        const float strength = std::clamp(std::min(seconds / 0.15f, (3 - seconds) / 0.45f), 0.0f, 1.0f);
        const float swing = std::sin(6 * std::numbers::pi_v<float> * std::min(seconds / 3, 1.0f));
        image->setScale(1 + 0.05f * swing * strength);
    }
}

// 0: beyond the left edge, 1: at its place
void MainMenuPromoWidget::slide(float progress)
{
    const ofRectangle& place = getOriginalRect();
    const float width = getBounds().width;
    setPositionXY((place.x + width) * progress - width, place.y);
    setVisible(true);
}

bool MainMenuPromoWidget::touchDown(const ofPoint& point)
{
    pressed = isVisible() && item && containsPoint(point);
    return pressed;
}

bool MainMenuPromoWidget::touchUp(const ofPoint& point)
{
    const bool isClick = pressed && item && containsPoint(point);
    pressed = false;
    if (isClick)
        onClick();
    return isClick;
}

void MainMenuPromoWidget::onClick()
{
    openLink("promo_2_0_main_menu_promo_click");
}

// Artifacts

void ArtefactPromoWidget::willAppear()
{
    PromoWidget::willAppear();
    ArtefactPromoOperator* const chooser = ArtefactPromoOperator::instance();
    item = chooser ? chooser->nextItem() : nullptr;
    if (!item)
        return;
    showPicture(chooser->getPicture(*item));
    texts.show(*this, "promo_header", item->getText("artefact_promo_header"));
    holdContent();
}

void ArtefactPromoWidget::didAppear()
{
    PromoWidget::didAppear();
    report("promo_2_0_artefact_promo_showed");
}

void ArtefactPromoWidget::onClick()
{
    openLink("promo_2_0_artefact_promo_click");
}

// Episodes

void EpisodePromoWidget::loadFromXml(const std::string& basePath, const TiXmlElement* element)
{
    PromoWidget::loadFromXml(basePath, element);
    promoType = getXmlAttribute(element, "promo_type", promoType);
}

void EpisodePromoWidget::willAppear()
{
    PromoWidget::willAppear();
    EpisodePromoOperator* const chooser = EpisodePromoOperator::instance();
    item = chooser ? chooser->nextItem(promoType) : nullptr;
    setVisible(item);
    if (!item)
        return;
    showPicture(chooser->getPicture(*item));
    texts.show(*this, "promo_header", item->getText("episode_promo_header"));
    texts.show(*this, "promo_body", item->getText("episode_promo_body"));
    if (auto* const button = findChildOf<JButton>("promo_button"))
        button->delegate = this;
    holdContent();
    msInSight = 0;
    reported = false;
}

// Somebody who scrolls past hasn't seen it.
void EpisodePromoWidget::update(double elapsedMs)
{
    PromoWidget::update(elapsedMs);
    if (reported || !item)
        return;
    const ofRectangle& bounds = getBounds();
    const ofPoint centre = getGlobalTransform().transformPoint({bounds.width / 2, bounds.height / 2});
    msInSight = ScreenMetrics::instance().getDesignRect().inside(centre) ? msInSight + elapsedMs : 0;
    reported = msInSight >= 500;
    if (reported)
        report("promo_2_0_episode_promo_showed");
}

void EpisodePromoWidget::onClick()
{
    openLink("promo_2_0_episode_promo_click");
}

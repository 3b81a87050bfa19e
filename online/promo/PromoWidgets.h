#pragma once

#include "online/promo/OutsidePicture.h"
#include "online/promo/OutsideTexts.h"
#include "online/promo/PromoOperator.h"
#include "ui/widgets/JButton.h"

#include <memory>

// Shows a promotion in its children "promo_image", "promo_header" and "promo_body". Other news waits meanwhile.
class PromoWidget : public Widget
{
public:
    using Widget::Widget;
    void didDisappear() override;

protected:
    void holdContent();
    void releaseContent();
    bool showPicture(const PromoFile* file);
    void report(const std::string& event) const;
    void openLink(const std::string& event) const;

    PromoItem* item = nullptr;    // of its operator, for as long as the content is held
    OutsideTexts texts;

private:
    std::shared_ptr<void> hold;
    OutsidePicture picture;
};

// "MainMenuPromoWidget": a banner that slides in from the left, pulses, and makes room for the next one.
class MainMenuPromoWidget : public PromoWidget
{
public:
    using PromoWidget::PromoWidget;
    void willAppear() override;
    bool touchDown(const ofPoint& point) override;
    bool touchUp(const ofPoint& point) override;
    void update(double elapsedMs) override;
    void onClick();

private:
    enum State
    {
        Choose,
        Wait,
        SlideIn,
        Rest,
        Pulse,
        RestAgain,
        SlideOut
    };
    void enter(State next);
    void move();    // as the state has it after so much time
    void slide(float progress);

    State state = Choose;
    float seconds = 0;    // in this state
    bool pressed = false;
    JImage* image = nullptr;    // a child
};

// "ArtefactPromoWidget": in the menu of artifacts, which tells it of clicks.
class ArtefactPromoWidget : public PromoWidget
{
public:
    using PromoWidget::PromoWidget;
    void willAppear() override;
    void didAppear() override;
    void onClick();
};

// "EpisodePromoWidget": among episodes, quests or puzzles, as its attribute "promo_type" tells. Its child
// "promo_button" leads to what it tells of.
class EpisodePromoWidget : public PromoWidget, public JButtonDelegate
{
public:
    using PromoWidget::PromoWidget;
    void loadFromXml(const std::string& basePath, const TiXmlElement* element) override;
    void willAppear() override;
    void update(double elapsedMs) override;
    void buttonClicked(JButton*) override { onClick(); }
    void onClick();

private:
    std::string promoType;
    double msInSight = 0;
    bool reported = false;
};

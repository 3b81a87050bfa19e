#include "screens/credits/LayoutCredits.h"

#include "core/Config.h"
#include "core/DataPath.h"
#include "core/Device.h"
#include "core/Paths.h"
#include "game/ElementImagesManager2.h"
#include "online/server/SupportPage.h"
#include "ui/widgets/Label.h"

LayoutCredits::~LayoutCredits()
{
    for (const auto& step : steps)
        step->removeFromParent();
}

std::string LayoutCredits::buildCreditsProductText()
{
    const Device& device = *Device::instance();
    return device.getVersion() + "/" + device.getRevision() + "/" + device.getGameTypeName() + "/" +
           device.getShortGameID() + "/" + device.getPlatform() + "/" + device.getStore() + "/" + device.getUDID();
}

void LayoutCredits::willAppear()
{
    Layout::willAppear();
    loadElements();
    stage = findChild("stage");
    if (steps.empty())
        steps = readCredits(getDataPath("credits/credits.xml"), getElementImages());
    if (stage && !steps.empty())
        show(0);

    if (auto* feedback = findChildOf<JButton>("feedback_please"))
    {
        feedback->delegate = this;
        feedback->setVisible(hasSupportPage());
    }
    setChildText(*this, "product_id", false, productText);
    if (Widget* banners = findChild("game_banners"))
        banners->setVisible(config().getBool("social_net_show_quorv_universe"));
}

void LayoutCredits::loadElements()
{
    ElementImagesManager2* const images = getElementImages();
    if (!images || !elements.elements.empty())
        return;
    readElementList(elements, getAspectPath("credits/elements.xml"));
    images->load(getImagePath("elements/elements.xml", 0), elements.elements);
}

void LayoutCredits::show(size_t step)
{
    current = step;
    next.start(steps[(current + 1) % steps.size()].get());
    stage->addChild(steps[current].get(), 0);
    steps[current]->setRect(stage->getBounds());
    steps[current]->willAppear();
}

void LayoutCredits::update(double elapsedMs)
{
    Layout::update(elapsedMs);
    const bool isNextReady = next.advance();
    if (stage && !steps.empty() && steps[current]->isFinished() && isNextReady && isOnScreen())
        showNextStep(elapsedMs);
}

void LayoutCredits::showNextStep(double elapsedMs)
{
    Credits::Base& last = *steps[current];
    last.removeFromParent();
    show((current + 1) % steps.size());
    Credits::Base& shown = *steps[current];
    if (&last != &shown)
        last.didDisappear();
    shown.didAppear();
    shown.update(elapsedMs);
}

void LayoutCredits::didDisappear()
{
    if (stage && !steps.empty())
    {
        steps[current]->didDisappear();
        steps[current]->removeFromParent();
    }
    Layout::didDisappear();
}

void LayoutCredits::buttonClicked(JButton* button)
{
    if (button->getName() == "feedback_please")
        openSupportPage();
}

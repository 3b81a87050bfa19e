#include "screens/artifacts/ArtifactsMenu.h"

#include "core/EventDispatcher.h"
#include "core/Strings.h"
#include "media/ImageLoaderThread.h"
#include "online/promo/PromoWidgets.h"
#include "progression/artifacts/ArtifactMng.h"
#include "ui/LayoutManager.h"
#include "ui/Screens.h"
#include "ui/text/SimpleMessageQueue.h"
#include "ui/widgets/Label.h"

#include <algorithm>

static bool isUpright()
{
    return !getLayoutManager()->isLandscape();
}

// Appearing

void ArtifactsMenu::loadResources(bool asynchronous)
{
    LayoutCustomChangeWidget::loadResources(asynchronous);
    for (const std::string& id : getArtifacts()->getArtifactNames())
        preloadImage(getArtifacts()->getArtifact(id)->getImage());
}

void ArtifactsMenu::willAppear()
{
    LayoutCustomChangeWidget::willAppear();
    fillSlots();
    showPromotion();
    getArtifacts()->clearNewArtifacts();
    sendEvent("event_artifact_list_open", this);

    const std::string justMade = getMessageQueue()->getMessage("opened_artifact");
    if (!justMade.empty())
        describedId = justMade;
    if (!isUpright())
        openDescription();
}

void ArtifactsMenu::didAppear()
{
    LayoutCustomChangeWidget::didAppear();
    if (isUpright())
        openDescription();
}

static void collectButtons(const Widget& widget, std::vector<JButton*>& buttons)
{
    for (Widget* child : widget.getChildren())
        if (auto* button = dynamic_cast<JButton*>(child))
            buttons.push_back(button);
        else
            collectButtons(*child, buttons);
}

std::vector<JButton*> ArtifactsMenu::findSlots()
{
    std::vector<JButton*> slots;
    if (const Widget* place = findChild("artifacts", true))
        collectButtons(*place, slots);
    return slots;
}

static bool isWaiting(const Artifact& artifact)
{
    return artifact.available && !artifact.opened && !artifact.isPromo();
}

static void fillSlot(JButton& slot, const Artifact& artifact)
{
    slot.setName(artifact.id);
    if (auto* picture = slot.findChildOf<JImage>("artifact"))
    {
        picture->setImagePath(artifact.getImage());
        picture->setVisible(artifact.available);
    }
    if (auto* name = slot.findChildOf<Label>("name"))
    {
        name->setText(true, artifact.name);
        name->setVisible(artifact.opened);
    }
    slot.setChildVisible("lock", !artifact.available || artifact.isPromo());
    slot.setChildVisible("light", isWaiting(artifact));
}

static bool isSolved(const std::string& id)
{
    return getArtifacts()->getArtifact(id)->opened;
}

void ArtifactsMenu::fillSlots()
{
    getArtifacts()->checkNewArtifacts();
    const std::vector<std::string> ids = getArtifacts()->getArtifactNames();
    const std::vector<JButton*> slots = findSlots();
    const auto find = [&](size_t i) { return i < ids.size() ? getArtifacts()->getArtifact(ids[i]) : nullptr; };
    bool isNext = true;    // until one waits: the eye is led to the first
    for (size_t i = 0; i < slots.size(); ++i)
    {
        const Artifact *artifact = find(i), *following = find(i + 1);
        slots[i]->delegate = this;
        slots[i]->setVisible(artifact);
        if (!artifact)
            continue;
        fillSlot(*slots[i], *artifact);
        slots[i]->setChildVisible("next", isNext && isWaiting(*artifact));
        slots[i]->setChildVisible("thread_on", artifact->opened && following && following->available);
        isNext = isNext && !isWaiting(*artifact);
    }
    setChildText(*this, "solved", false, formatString("%d/%d", std::ranges::count_if(ids, isSolved), std::ssize(ids)));
}

void ArtifactsMenu::showPromotion()
{
    auto* const place = findChildOf<JButton>("promotion");
    if (!place)
        return;
    const ArtefactPromoOperator* const promotions = ArtefactPromoOperator::instance();
    place->setVisible(promotions && promotions->hasAnyImage());
    place->delegate = this;
}

static void openPromotion(const JButton& place)
{
    for (Widget* const child : place.getChildren())
        if (auto* const promotion = dynamic_cast<ArtefactPromoWidget*>(child))
            promotion->onClick();
}

// Choosing

// To the screens of a single artifact
static void sendArtifact(const std::string& id)
{
    SimpleMessageQueue& messages = *getMessageQueue();
    messages.clearMessages("artifactID");
    messages.addMessage("artifactID", id);
}

void ArtifactsMenu::buttonClicked(JButton* button)
{
    if (button->getName() == "promotion")
        return openPromotion(*button);
    const Artifact* artifact = getArtifacts()->getArtifact(button->getName());
    if (!artifact)
        return;
    const auto* const promotion = findChildOf<JButton>("promotion");
    if (artifact->isPromo() && promotion && promotion->isVisible())
        openPromotion(*promotion);
    else if (artifact->opened)
    {
        describedId = artifact->id;
        openDescription();
    }
    else if (isWaiting(*artifact))
    {
        sendArtifact(artifact->id);
        changeLayout("Artifacts", "crossfade");
    }
    else
        showMessageBox(nullptr, 0, "ART_IS_LOCKED_MSG", "DISMISS");
}

void ArtifactsMenu::openDescription()
{
    const Artifact* artifact = getArtifacts()->getArtifact(describedId);
    const Widget* slot = findChild(describedId, true);
    if (!artifact || !artifact->opened || !slot)
        return;

    sendArtifact(describedId);
    if (isUpright())
    {
        describedId.clear();
        changeLayout("ArtifactsDesc", "crossfade");
    }
    else
        openSubLayout("ArtifactsDesc", slot->getParent()->getName() == "group_left" ? "right" : "left");
}

bool ArtifactsMenu::handleCommand(const std::string& name, const std::vector<std::string>& params)
{
    if (name == "back")
        describedId.clear();
    return LayoutCustomChangeWidget::handleCommand(name, params);
}

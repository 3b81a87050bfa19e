#include "progression/artifacts/ArtifactsPortraitLayout.h"

void ArtifactsPortraitLayout::willAppear()
{
    ArtifactsLayout::willAppear();
    chosenSlot = nullptr;
}

void ArtifactsPortraitLayout::didDisappear()
{
    hintDialog.hide();
    ArtifactsLayout::didDisappear();
}

void ArtifactsPortraitLayout::goBack(const std::string& transition)
{
    if (chosenSlot)
        hideAlphabet();
    else
        ArtifactsLayout::goBack(transition);
}

// The list

void ArtifactsPortraitLayout::onSlotClicked(ElementSlot* slot)
{
    chosenSlot = slot;
    if (slot)
        sendEvent("show_alphabet", this);
}

void ArtifactsPortraitLayout::hideAlphabet()
{
    chosenSlot = nullptr;
    sendEvent("hide_alphabet", this);
}

void ArtifactsPortraitLayout::onElementReleased(BaseElementImage* image, const ofPoint& point)
{
    if (!chosenSlot || !image->getBounds().inside(point))
        return;
    place(*chosenSlot, image->getElementName());
}

// By the player or by a hint: the list makes way, so that it is seen and the next pick doesn't replace it.
bool ArtifactsPortraitLayout::onEvent(const Event& event)
{
    const auto* text = event.data.as<std::string>();
    if (event.name == "event_element_slot" && text && *text == "add")
        hideAlphabet();
    return ArtifactsLayout::onEvent(event);
}

void ArtifactsPortraitLayout::hideElements(const std::vector<std::string>& names)
{
    ArtifactsLayout::hideElements(names);
    onSlotClicked(firstEmptySlot());    // there is something to see
}

// The hints

bool ArtifactsPortraitLayout::handleCommand(const std::string& name, const std::vector<std::string>& params)
{
    if (name != "toggle_hint_dlg")
        return ArtifactsLayout::handleCommand(name, params);
    if (hintDialog.isShown())
        hintDialog.hide();
    else
        hintDialog.showAbove(findChild("hints", true), *this);
    return true;
}

void ArtifactsPortraitLayout::onBack()
{
    if (hintDialog.isShown())
        hintDialog.hide();
    else
        ArtifactsLayout::onBack();
}

bool ArtifactsPortraitLayout::touchUp(const ofPoint& point)
{
    const bool endsHints = hintDialog.isShown() && !hintDialog.containsPoint(toLocal(point));
    const bool taken = ArtifactsLayout::touchUp(point);
    if (endsHints)
        hintDialog.hide();
    return taken || endsHints;
}

#pragma once

#include "progression/artifacts/ArtifactsLayout.h"
#include "progression/hints/HintDialog.h"

// "ArtifactsPortraitLayout": a tap on an empty slot brings the list in, and a tap on an element of the list fills that
// slot. The animations that listen to "show_alphabet" and "hide_alphabet" move the list. The command "toggle_hint_dlg"
// opens the hints above the button "hints".
class ArtifactsPortraitLayout : public ArtifactsLayout
{
public:
    void willAppear() override;
    void didDisappear() override;
    bool touchUp(const ofPoint& point) override;
    void onBack() override;    // closes the hints first
    bool handleCommand(const std::string& name, const std::vector<std::string>& params) override;
    bool onEvent(const Event& event) override;
    void hideElements(const std::vector<std::string>& names) override;
    void onElementPressed(BaseElementImage* image, const ofPoint& point) override {}
    void onElementDragged(BaseElementImage* image, const ofPoint& point) override {}
    void onElementReleased(BaseElementImage* image, const ofPoint& point) override;

protected:
    void goBack(const std::string& transition) override;
    void onSlotClicked(ElementSlot* slot) override;
    void onHintUsed() override { hintDialog.hide(); }

private:
    void hideAlphabet();

    HintDialog hintDialog{"artifacts/artifacts_hint.xml"};
    ElementSlot* chosenSlot = nullptr;    // the list is there for it
};

#pragma once

#include "core/EventDispatcher.h"
#include "game/widgets/BaseElementImage.h"
#include "progression/artifacts/ArtHintControl.h"
#include "ui/Layout.h"

#include <memory>
#include <set>

class ArtifactSubmit;
class ElementWidget;

// The screen on which an artifact is put together: the one that the message "artifactID" names, or else the same as the
// last time. Its riddle and its picture stand in "enigma" and "icon". The player fills the ElementSlots in "slots" from
// the list "search" and then asks whether they are right. The buttons "submit" and "reset_all" show the part that fits:
// "normal", "disabled", or "buy" while there are no attempts left in the ArtifactSubmit "right".
//
// An element follows the pointer as a copy. The slot that would take it grows and shows its child "target"; its
// animation "landing" plays when something is put in.
class ArtifactsLayout : public Layout, public ElementImageDelegate, public EventListener, public IArtifactsLayout
{
public:
    ArtifactsLayout();
    ~ArtifactsLayout() override;

    void loadFromXml(const std::string& basePath, const TiXmlElement* element) override;
    void loadResources(bool asynchronous) override;
    void willAppear() override;
    void didDisappear() override;
    bool touchMoved(const ofPoint& point) override;
    bool touchUp(const ofPoint& point) override;
    void touchCancelled(const ofPoint& point) override;
    bool handleCommand(const std::string& name, const std::vector<std::string>& params) override;
    bool onEvent(const Event& event) override;

    const Artifact* getArtifact() const override { return artifact; }
    const std::vector<ElementSlot*>& getSlots() const override { return slots; }
    AlphabetWidget* getAlphabet() const override { return alphabet; }
    Widget* getLayout() override { return this; }
    void hideElements(const std::vector<std::string>& names) override;

protected:
    virtual void goBack(const std::string& transition);
    virtual void onSlotClicked(ElementSlot* slot) {}
    virtual void onHintUsed() = 0;    // the hints can close
    virtual void endDrag();

    void startDrag(const std::string& element);
    bool isDragging() const { return static_cast<bool>(dragged); }
    void place(ElementSlot& slot, const std::string& element);
    ElementSlot* firstEmptySlot() const;

private:
    void takeArtifact();
    void clearSlots();
    void moveDragged(const ofPoint& point);
    ElementSlot* findDropSlot() const;
    void showTarget(ElementSlot* slot);

    bool canBeSolved() const;    // the player has what it takes, and hasn't done it yet
    bool canSubmit() const;
    void submit();
    void updateButtons();
    void useHint(const std::string& name);
    void share(const std::string& network) const;
    void showInMenu() const;    // the treasure among the others

    Artifact* artifact = nullptr;
    std::vector<ElementSlot*> slots;    // as many as the artifact has elements
    ArtifactSubmit* attempts = nullptr;
    AlphabetWidget* alphabet = nullptr;
    std::set<std::string> hiddenElements;
    std::vector<std::unique_ptr<ArtHintControl>> hints;

    WidgetPointer<ElementWidget> dragged;    // the copy
    WidgetPointer<ElementSlot> target;       // that would take it
};

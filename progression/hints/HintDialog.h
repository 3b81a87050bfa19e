#pragma once

#include "core/EventDispatcher.h"
#include "ui/Dialog.h"

// Whoever owns a HintDialog.
class HintDialogDelegate
{
public:
    virtual ~HintDialogDelegate() = default;
    virtual void onHintSelected(int kind) = 0;    // 1 to 3
};

int getHintKind(const Event& useHint);    // the kind that "event_artifact_use_hint" names, 1 to 3; 0: another good

// "HintDialog": a popup with an ArtHintItem for each kind of hint, from "hint/hint.xml". Its owner shows it as a child
// and takes it away when the pointer is released, wherever that is: until then the popup takes all input.
class HintDialog : public Dialog, public EventListener
{
public:
    HintDialog();

    void willAppear() override;
    void didDisappear() override;
    bool touchDown(const ofPoint& point) override;
    bool onEvent(const Event& event) override;

    HintDialogDelegate* delegate = nullptr;
};

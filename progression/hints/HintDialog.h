#pragma once

#include "core/EventDispatcher.h"
#include "ui/Dialog.h"

int getHintKind(const Event& useHint);    // the kind that "event_artifact_use_hint" names, 1 to 3; 0: another good

// "HintDialog": a popup with an ArtHintItem for each kind of hint. It takes all input until its owner tells it that the
// pointer was released, wherever that is.
class HintDialog : public Dialog
{
public:
    explicit HintDialog(const std::string& layoutFile = "hint/hint.xml");

    void showAbove(const Widget* button, Widget& screen);    // points at it, as far as the screen has room
    void hide();
    bool isShown() const { return getParent() != nullptr; }

    void willAppear() override;
    bool touchDown(const ofPoint& point) override;
};

#pragma once

#include "ui/Dialog.h"

// "DragResetWidget": starts a game over when the player drags a knob onto its target and says yes.
// <DragResetWidget reset="quest_1" drag="knob" target="hole" alpha="arrow"/>. The three are its children; the last one
// fades while the knob comes near it. `threshold` is how near the target counts; else three tenths of its width.
class DragResetWidget : public Widget, public DialogDelegate
{
public:
    using Widget::Widget;

    void loadFromXml(const std::string& basePath, const TiXmlElement* element) override;
    void willAppear() override;
    bool touchDown(const ofPoint& point) override;
    bool touchMoved(const ofPoint& point) override;
    bool touchUp(const ofPoint& point) override;
    void touchCancelled(const ofPoint& point) override;
    void update(double elapsedMs) override;
    void dialogClosed(Dialog* dialog, DialogTag tag) override;

private:
    enum State
    {
        Idle,
        Dragging,
        GlidingBack,
        Asking
    };
    void glideBack(double elapsedMs);
    void resetGame();

    ofPoint home;    // of the knob
    ofPoint grabOffset;
    Widget* knob = nullptr;    // children
    Widget* target = nullptr;
    Widget* fader = nullptr;
    State state = Idle;
    std::string package;
    float threshold = 0;
};

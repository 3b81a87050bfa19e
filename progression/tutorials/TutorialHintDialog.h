#pragma once

#include "progression/tutorials/TutorialCondition.h"
#include "ui/Dialog.h"

// "tutorial_hint_dialog": tells, once, that hints come back, when the player looks at them and one is used up.
class TutorialHintDialog : public TutorialCondition, public DialogDelegate
{
public:
    TutorialHintDialog();
    void skip() override { stage = Told; }
    bool onEvent(const Event& event) override;
    void dialogClosed(Dialog* dialog, DialogTag tag) override;

protected:
    void step() override;

private:
    enum Stage
    {
        Listening,
        Due,
        Told
    };
    Stage stage = Listening;
};

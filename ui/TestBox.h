#pragma once

#include "ui/JMessageBox.h"

// For tests: the last box that was asked for. Return `ask` from showMessageBox; the test then presses a button.
struct TestBox : JMessageBox
{
    JMessageBox* ask(DialogDelegate* delegate, DialogTag newTag)
    {
        asker = delegate;
        tag = newTag;
        return this;
    }
    void answer(int button)
    {
        result = button;
        if (asker)
            asker->dialogClosed(this, tag);
    }

    DialogDelegate* asker = nullptr;
    DialogTag tag = 0;
};

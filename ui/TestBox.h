#pragma once

#include "ui/JMessageBox.h"

// For tests: the last box that was asked for. A fixture with it is a WithTestBox; the test then presses a button.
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

template <class Fixture> class WithTestBox : public Fixture
{
public:
    JMessageBox* showMessageBoxOfType(const std::string& file, DialogDelegate* delegate, DialogTag tag,
                                      const std::string& message, const std::string& first,
                                      const std::string& second) override
    {
        Fixture::showMessageBoxOfType(file, delegate, tag, message, first, second);
        return box.ask(delegate, tag);
    }

    TestBox box;
};

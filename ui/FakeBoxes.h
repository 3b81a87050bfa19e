/*
 * Replaces message boxes by a list of their texts, for tests without a real box. Both ways of
 * asking end in the same list, and no delegate gets an answer.
 */
#pragma once

#include "ui/Screens.h"

#include <string>
#include <vector>

// For tests: remembers what the player was told in place of showing it.
template <class Base> class WithFakeBoxes : public Base
{
public:
    JMessageBox* showMessageBoxOfType(const std::string&, DialogDelegate*, DialogTag, const std::string& message,
                                      const std::string&, const std::string&) override
    {
        messages.push_back(message);
        // Callers have to cope with null here, as no box is made.
        return nullptr;
    }
    JMessageBox* fillMessageBox(JMessageBox* box, DialogDelegate* delegate, DialogTag tag, const std::string& message,
                                const std::string& first, const std::string& second) override
    {
        this->showMessageBoxOfType("", delegate, tag, message, first, second);
        // The box comes back untouched; its texts aren't set.
        return box;
    }

    std::vector<std::string> messages;
};

class FakeBoxes : public WithFakeBoxes<Screens>
{
public:
    Layout* getCurrentLayout() const override { return nullptr; }
};

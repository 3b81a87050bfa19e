#pragma once

#include "progression/tutorials/TutorialCondition.h"

// "tutorial_show_search": points at the search, once, when the player opens one group after the other without taking
// anything.
class TutorialShowSearch : public TutorialCondition
{
public:
    TutorialShowSearch();
    bool onEvent(const Event& event) override;

protected:
    void step() override;

private:
    static constexpr int Shown = 1;

    int visits = 0;    // to groups
};

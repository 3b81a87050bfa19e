#pragma once

#include "progression/tutorials/TutorialCondition.h"

// "tutorial_show_hint": points at the hints when nothing has come of several reactions in a row; each time the player
// may try for longer.
class TutorialShowHint : public TutorialCondition
{
public:
    TutorialShowHint();

    void saveState(TiXmlElement* element) const override;
    void loadState(const TiXmlElement* element) override;
    void skip() override;
    bool onEvent(const Event& event) override;

protected:
    void step() override;

private:
    static constexpr int Shown = 1;

    void showArrow();

    int misses = 0;
    std::size_t patience = 0;    // how often the arrow was shown, up to the longest wait
};

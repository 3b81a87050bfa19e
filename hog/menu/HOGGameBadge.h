#pragma once

#include "playfield/widgets/Badge.h"

// "HOGGameBadge": counts the pictures to search that have opened and that the player has not looked at yet.
class HOGGameBadge : public Badge
{
public:
    using Badge::Badge;

    void willAppear() override;
    bool onEvent(const Event& event) override;

private:
    void refresh();
};

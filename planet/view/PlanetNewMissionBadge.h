#pragma once

#include "playfield/widgets/Badge.h"

// "PlanetNewMissionBadge": counts the missions that the player hasn't seen yet.
class PlanetNewMissionBadge : public Badge
{
public:
    using Badge::Badge;
    void willAppear() override;
};

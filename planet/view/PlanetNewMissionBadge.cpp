/*
 * The count is read when the badge appears, not afterwards.
 */
#include "planet/view/PlanetNewMissionBadge.h"

#include "planet/model/PlanetMissionMng.h"

void PlanetNewMissionBadge::willAppear()
{
    Badge::willAppear();
    setCount(getPlanetMissions()->countUnseenMissions());
}

/*
 * Ties each planet class to the name under which layouts create it. It has to run before a layout
 * using these names is built, and a further class needs its own line.
 */
#include "planet/RegisterPlanet.h"

#include "planet/screen/PlanetLayout.h"
#include "planet/screen/PlanetMissionWidget.h"
#include "planet/view/PlanetCinemaElement.h"
#include "planet/view/PlanetNewMissionBadge.h"
#include "planet/view/PlanetWidget.h"

void registerPlanetTypes()
{
    registerFactory<PlanetWidget>("PlanetWidget");
    registerFactory<PlanetLayout>("PlanetLayout");
    registerFactory<PlanetMissionWidget>("PlanetMissionWidget");
    registerFactory<PlanetNewMissionBadge>("PlanetNewMissionBadge");
    registerFactory<PlanetCinemaElement>("PlanetCinemaElement");
}

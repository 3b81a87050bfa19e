#pragma once

void registerPlanetTypes();    // makes the classes of this folder known to layouts

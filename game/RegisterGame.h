#pragma once

// Make the classes of this folder known to data files and layouts. The first calls the other.
void registerGameTypes();
void registerGameWidgets();    // game/widgets/Register.cpp

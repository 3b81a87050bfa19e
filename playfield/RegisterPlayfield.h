#pragma once

// Make the classes of this folder known to layouts. The first calls the others.
void registerPlayfieldTypes();
void registerPlayfieldLandscape();    // playfield/landscape/Register.cpp
void registerPlayfieldLog();          // playfield/log/Register.cpp
void registerPlayfieldPuzzle();       // playfield/puzzle/Register.cpp
void registerPlayfieldPortrait();     // playfield/portrait/Register.cpp
void registerPlayfieldReaction();     // playfield/reaction/Register.cpp
void registerPlayfieldStatusBar();    // playfield/statusbar/Register.cpp
void registerPlayfieldWidgets();      // playfield/widgets/Register.cpp

#pragma once

// Make the classes of this folder known to layouts. The first calls the others.
void registerMinigameTypes();
void registerDirectMatch();    // minigames/directmatch/Register.cpp
void registerFalling();        // minigames/falling/Register.cpp

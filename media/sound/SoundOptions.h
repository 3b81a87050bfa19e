#pragma once

// Takes over the player's switches for effects, voices and music.
void applySoundOptions();

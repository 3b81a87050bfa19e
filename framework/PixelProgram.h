#pragma once

// Texture times colour, and nothing else, from now on. Software renderers draw an upright picture two to three times as
// fast with it: the fixed way also divides by a depth, which is always 1 here.
void usePixelProgram();

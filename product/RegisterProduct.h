#pragma once

// Makes known what is this game's own.
void registerQuorvaneGameTypes();

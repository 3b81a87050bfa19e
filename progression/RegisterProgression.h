#pragma once

// Makes the classes of this folder known to layouts.
void registerProgressionTypes();

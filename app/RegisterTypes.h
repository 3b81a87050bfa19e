#pragma once

// Makes all classes known that layout and data files name. One function of each folder.
void registerTypes();

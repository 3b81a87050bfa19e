#pragma once

#include <string>

// Notes in the player's settings, beside the goods themselves, of the purchases whose goods they have been given.
bool hasDeliveryNote(const std::string& purchase);    // with any player
void addDeliveryNote(const std::string& purchase);    // with the one who plays
// A damaged file gives way to the copy before it. True once that one holds the note, too.
bool keepDeliveryNote(const std::string& purchase);

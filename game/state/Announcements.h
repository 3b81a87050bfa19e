#pragma once

class LogicEpisode;

// What the player is told about packages: once that one is open, and where the journey goes on.
void announceUnlocked(const LogicEpisode& episode);
void withdrawAnnouncement(const LogicEpisode& episode);    // whoever plays it needn't be told any more
void showNextLocation();                                   // the planet comes first, as in a new place
void processShowLocation();                                // once the player has arrived there

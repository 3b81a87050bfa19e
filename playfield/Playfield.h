#pragma once

#include <string>

class Layout;

// What the playfields of all shapes have in common.
void attachCompanions(Layout& screen);     // invisible helpers: after its layout was read
void announcePlayfield(Layout& screen);    // starts the music and the controls: at the end of its appearance
void showLogBadge(Layout& screen);         // how much news waits in the log: in every frame

// On to the next episode, or from the last one to the end of the story; false where nothing follows.
bool goToNextEpisode(const std::string& endTransition = "crossfade", bool evenIfClosed = false);

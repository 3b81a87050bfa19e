#pragma once

#include "core/EventDispatcher.h"

// Hears what becomes of a video, from the player that it was given to.
class VideoPlaybackDelegate : public EventListener
{
public:
    virtual void onVideoStarted() = 0;
    virtual void onVideoFinished(bool closed) = 0;    // closed: before its end
    bool onEvent(const Event& event) override;        // the same for those who subscribe to the player's events
};

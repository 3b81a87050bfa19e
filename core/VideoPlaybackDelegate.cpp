/*
 * Turns a player's events into onVideoStarted and onVideoFinished, and returns false to leave them
 * to other listeners.
 */
#include "core/VideoPlaybackDelegate.h"

bool VideoPlaybackDelegate::onEvent(const Event& event)
{
    if (event.name == "event_video_playback_started")
        onVideoStarted();
    else if (event.name == "event_video_playback_closed" || event.name == "event_video_playback_ended")
        onVideoFinished(event.name == "event_video_playback_closed");
    return false;
}

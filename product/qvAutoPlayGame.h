#pragma once

#include "core/EventDispatcher.h"
#include "core/SchedulerTime.h"

#include <string>

// The game plays itself: it makes one hinted reaction after another, with pauses, until all is found or somebody
// touches the playfield.
class qvAutoPlayGame : public EventListener, public TimerListener
{
public:
    void begin();    // nothing while it plays
    bool onEvent(const Event& event) override;
    void onTimer(double elapsedMs) override;

private:
    enum State
    {
        Idle = 0,
        OpeningPackage = 1,
        Playing = 2
    };

    void openPackage();
    void playNextReaction();
    void scheduleNextReaction();
    void finish();
    static std::string findPlayablePackage();    // "" when there is none
    static bool isChainCompleted();

    State state = Idle;
};

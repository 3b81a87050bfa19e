#pragma once

// A match game stands still while somebody holds it.
class Pause
{
public:
    void pause() { ++pauseCount; }
    void resume() { pauseCount -= isPaused(); }
    bool isPaused() const { return pauseCount > 0; }

private:
    int pauseCount = 0;
};

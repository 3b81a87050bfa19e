#pragma once

// A match game stands still while somebody holds it.
class Pause
{
public:
    virtual ~Pause() = default;
    virtual void onResumed() {}    // the last one let go
    virtual void onPaused() {}     // the first one holds it

    void pause()
    {
        if (pauseCount++ == 0)
            onPaused();
    }
    void resume()
    {
        if (pauseCount > 0 && --pauseCount == 0)
            onResumed();
    }
    bool isPaused() const { return pauseCount > 0; }

protected:
    int pauseCount = 0;
};

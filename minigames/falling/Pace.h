#pragma once

class EltsGrid;
class FallingProgress;

// How hard the falling game is. Playing long, finding much, dropping tiles and keeping the field empty make it harder:
// elements come that react with less, and they fall faster.
class Pace
{
public:
    Pace(const EltsGrid& grid, const FallingProgress& progress) : grid(grid), progress(progress) {}

    void startLevel();
    void update(float seconds);
    void countHardDrop() { ++hardDrops.now; }

    float getDifficulty() const { return difficulty; }    // 0 to 1
    float lerpDifficulty(float from, float to) const;     // from the easiest to the hardest
    int lerpDifficultyInt(int from, int to) const;

private:
    float computeDifficulty() const;

    const EltsGrid& grid;
    const FallingProgress& progress;
    float difficulty = 0;
    float hardDropClock = 0;
    struct
    {
        int now = 0, before = 0;
    } hardDrops;    // in this stretch of five seconds and in the last one
};

#pragma once

#include "ui/Layout.h"
#include "ui/animation/EffectorGroup.h"

class Game;
class JImage;

// The pictures that show how far the player is in a quest, one class for each. What is still to do shows in
// "objectives", how it ended in "complete"; the button "play" then gives way to "next". All is worked out anew whenever
// the picture appears.
class QuestProgress : public Layout
{
public:
    void willAppear() final;

protected:
    virtual void showProgress(Game& game) = 0;
};

// An album with a page for each decade: the buttons "pos_00" to "pos_09" in "progress". A full one shows its
// "photos", another one its "year".
class Layout20thProgress : public QuestProgress
{
    void showProgress(Game& game) override;
};

// The needle "arrow" turns from one mood to the other, and trembles in between.
class LayoutDuelProgress : public QuestProgress
{
public:
    void update(double elapsedMs) override;

private:
    void showProgress(Game& game) override;
    EffectorGroup movements;
};

// A list that is crossed out: "cross_00_1" gives way to "cross_00_2", and so on.
class LayoutPrincessProgress : public QuestProgress
{
    void showProgress(Game& game) override;
};

// "angel" and "demon" rise from "start_point" by as many steps as "number_1" and "number_2" say; "count_text" is the
// length of a step.
class LayoutQADProgress : public QuestProgress
{
public:
    void update(double elapsedMs) override;

private:
    void showProgress(Game& game) override;
    void hover(JImage& figure, float y, float amplitudeX, float speed);
    EffectorGroup movements;
};

// Who waits for a present, "dragon_01", and who has got it, "dragon_02".
class LayoutSantaProgress : public QuestProgress
{
    void showProgress(Game& game) override;
};

// One of the marks "pos_00", "pos_01"... in "progress", and at the end one of three endings.
class LayoutSurvivorProgress : public QuestProgress
{
    void showProgress(Game& game) override;
};

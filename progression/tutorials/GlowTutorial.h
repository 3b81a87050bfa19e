#pragma once

#include "core/EventDispatcher.h"
#include "progression/tutorials/TutorialPopup.h"
#include "ui/Widget.h"

// Guidance for players whose light can run out. It lies unseen in a screen and may show something when that appears.
class GlowTutorialBase : public Widget
{
public:
    using Widget::Widget;
    void didAppear() override;

protected:
    virtual void show() {}
    virtual std::string getConfigKey() const = 0;    // the setting that keeps it from showing

private:
    bool isDone() const;
};

// Points at fresh light in the shop, once, after the light has run out for the first time.
class GlowTutorialTwoAHalf : public GlowTutorialBase, public EventListener
{
public:
    GlowTutorialTwoAHalf() : GlowTutorialBase("GlowTutorialTwoAHalf") {}
    ~GlowTutorialTwoAHalf() override { arrows.removeArrows(); }
    void didDisappear() override;
    bool onEvent(const Event& event) override;

protected:
    void show() override;
    std::string getConfigKey() const override { return "glow_tutorial_two_a_half"; }

private:
    TutorialPopup arrows;
};

void addGlowTutorialTwoAHalf(Widget& shop);    // after its layout was read; once

// The steps before and after it, which have nothing to show yet.
class GlowTutorialOne : public GlowTutorialBase
{
public:
    GlowTutorialOne() : GlowTutorialBase("GlowTutorialOne") {}

protected:
    std::string getConfigKey() const override { return "glow_tutorial_one"; }
};

class GlowTutorialThree : public GlowTutorialBase
{
public:
    GlowTutorialThree() : GlowTutorialBase("GlowTutorialThree") {}

protected:
    std::string getConfigKey() const override { return "glow_tutorial_three"; }
};

void addGlowTutorials(Widget& playfield);    // after its layout was read; once

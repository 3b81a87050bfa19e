/*
 * Checks the easing values, the timing of a single effector, and how chain and group order, name
 * and release their effectors. A Step logs the progress it is given, so the expected logs show
 * which frames reached it. The last test lets callbacks clear, refill and delete the holder that
 * is calling them.
 */
#include "ui/animation/EffectorChain.h"
#include "ui/animation/EffectorGroup.h"

#include <gmock/gmock.h>

using testing::ElementsAre;
using testing::FloatNear;

namespace
{

// Writes down its progress.
class Step : public Effector
{
public:
    Step(std::vector<float>& log, double duration, double delay = 0) : Effector(duration), log(log)
    {
        this->delay = delay;
    }
    void apply(float t) override
    {
        log.push_back(t);
        finished = endsNow();
    }
    void onFinished() override
    {
        if (onEnd)
            onEnd();
    }
    std::function<void()> onEnd;

private:
    std::vector<float>& log;
};

}

TEST(Easing, curvesPassTheirPoints)
{
    // Mixed case checks that names are matched in any letter case, and "elastic" that an unknown
    // name falls back to linear.
    const struct
    {
        const char* name;
        float t, value;
    } points[] = {
        {"linear", 0.3f, 0.3f},      {"SinExpand", 0.5f, 0.29289f},
        {"fullarc", 0.5f, 0.5f},     {"sindiminish", 0.5f, 0.70711f},
        {"bounce", 0.05f, 0.70711f}, {"BOUNCE", 0.2f, 1.26262f},
        {"bounce", 0.5f, 0.89287f},  {"bounce", 1, 1},
        {"elastic", 0.3f, 0.3f},
    };
    for (const auto& [name, t, value] : points)
        EXPECT_THAT(Effector::modifierByName(name)(t), FloatNear(value, 1e-5)) << name << " " << t;
    EXPECT_THAT(easeCosineRange(0.5f, 0, 3.14159265f), FloatNear(0.5f, 1e-5));
    EXPECT_EQ(easeCosineRange(7, 0, 2), 1);
}

TEST(Effector, waitsRunsAndTellsItsEndOnce)
{
    struct Listener : EffectorDelegate
    {
        int heard = 0;
        void effectorFinished(Effector*) override { ++heard; }
    } listener;
    std::vector<float> log;
    Step step(log, 100, 500);
    step.delegate = &listener;
    // Elapsed time goes 275, 550, 825: the first is still in the delay, the second gives 50 / 100,
    // the third is clamped to 1 and finishes. The last two updates must do nothing.
    for (int i = 0; i < 5; ++i)
        step.update(275);
    EXPECT_THAT(log, ElementsAre(0.5f, 1));
    EXPECT_EQ(listener.heard, 1);

    step.reset();
    step.update(1000);
    EXPECT_THAT(log, ElementsAre(0.5f, 1, 1));
    EXPECT_EQ(listener.heard, 2);
}

TEST(EffectorChain, startsTheNextInTheFrameInWhichOneEnds)
{
    std::vector<float> move, fade;
    EffectorChain chain;
    chain.addEffector(std::make_unique<Step>(move, 300));
    chain.addEffector(std::make_unique<Step>(fade, 200));
    // The move stands at 150, then 350 of 300 ms and ends; the fade starts at 0 in that frame
    // without the 50 ms left over, then reaches 100 and 200 of 200.
    for (const double ms : {150, 200, 100, 100})
    {
        EXPECT_FALSE(chain.isFinished());
        chain.update(ms);
    }
    EXPECT_THAT(move, ElementsAre(0.5f, 1));
    EXPECT_THAT(fade, ElementsAre(0, 0.5f, 1));
    EXPECT_TRUE(chain.isFinished() && chain.isEmpty());
}

TEST(EffectorGroup, runsAllAtOnceAndKnowsThemByName)
{
    std::vector<float> log;
    // Declared before the group, which does not own it and must not outlive it while holding it.
    Step kept(log, 100);
    EffectorGroup group;
    group.addNamedEffector(&kept, "a");
    group.addNamedEffector(std::make_unique<Step>(log, 50), "a");
    group.addNamedEffector(std::make_unique<Step>(log, 400), "b");
    // After 60 ms the 50 ms step has ended and gone, while `kept` and "b" remain.
    group.update(60);
    EXPECT_EQ(group.size(), 2u);
    EXPECT_EQ(group.findByName("a"), &kept);
    EXPECT_EQ(group.findByName(""), nullptr);
    group.removeByName("a");
    EXPECT_EQ(group.size(), 1u);
    // Brings "b" to 400 of 400 ms; `kept` has been removed and stays at 60 of 100.
    group.update(340);
    EXPECT_TRUE(group.isFinished());
    EXPECT_FALSE(kept.isFinished());
}

// The end of an effector is where screens start the next animation, or close.
TEST(Effectors, mayChangeOrDeleteWhatHoldsThem)
{
    std::vector<float> log;
    auto group = std::make_unique<EffectorGroup>();
    auto chain = std::make_unique<EffectorChain>();
    // Takes the holder by reference, because the callbacks reset the test's own pointer. Duration
    // 0 ends a step in its first update.
    const auto addStep = [&](auto& holder, std::function<void()> onEnd)
    {
        auto step = std::make_unique<Step>(log, 0);
        step->onEnd = std::move(onEnd);
        holder->addEffector(std::move(step));
    };

    // The first end clears the group, its own entry included, and adds a step that runs in the
    // same update and deletes the group.
    addStep(group, [&] { group->clear(), addStep(group, [&] { group.reset(); }); });
    addStep(group, [] { FAIL() << "was cleared"; });
    group->update(1);
    EXPECT_EQ(group, nullptr);

    addStep(chain, [&] { chain->clear(), addStep(chain, [&] { chain.reset(); }); });
    addStep(chain, [] { FAIL() << "was cleared"; });
    chain->update(1);
    EXPECT_EQ(chain, nullptr);
    // Two steps ran in each holder; the cleared ones never logged.
    EXPECT_EQ(log.size(), 4u);
}

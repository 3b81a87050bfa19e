/*
 * Checks durations, the frame reached after a given time, and the rests of the periodic kind. The
 * fixture loads three frames and recognises the one on screen by its picture's address.
 */
#include "ui/TestScreen.h"
#include "ui/widgets/PeriodicAnimatedImage.h"

class Animations : public TestScreen
{
protected:
    // Shows the frames in turn to note their pictures, then returns to the first so that a test
    // starts there.
    AnimatedImage& loadAnimation(const std::string& tag, const std::string& attributes)
    {
        load("<Widget><" + tag + " name=\"a\" " + attributes + R"(>
            <Frame image="/icons/up.png"/><Frame image="/icons/left.png"/><Frame image="/icons/down.png"/></)" +
             tag + "></Widget>");
        for (size_t i = 0; i < 3; ++i)
        {
            find<AnimatedImage>("a")->showFrame(i);
            frames[i] = find<AnimatedImage>("a")->getImage();
        }
        find<AnimatedImage>("a")->showFrame(0);
        return *find<AnimatedImage>("a");
    }
    // Gives the frame's index, or 3 when the picture is none of them.
    int shown() { return std::find(frames, frames + 3, find<AnimatedImage>("a")->getImage()) - frames; }

    const ScalingImage* frames[3] = {};
};

TEST(Duration, hasAUnit)
{
    const std::pair<const char*, double> cases[] = {{"0.5", 500}, {"0.5s", 500}, {"500ms", 500}, {" 2 s ", 2000},
                                                    {"5x", 100},  {"", 100},     {"ms", 100}};
    for (const auto& [text, duration] : cases)
        EXPECT_EQ(parseDurationMs(text), duration) << text;
}

// Frames last 100 ms by default, so 350 ms passes three of them and is back at frame 0. With
// fps="20" they last 50 ms whatever duration says, and 60 ms reaches frame 1.
TEST_F(Animations, showEachPictureForItsTime)
{
    const struct
    {
        const char* attributes;
        double elapsed;
        int frame;
        bool playing;
    } cases[] = {
        {"", 90, 0, true},
        {"", 250, 2, true},
        {"", 350, 0, true},
        {"loop=\"0\"", 1000, 2, false},
        {"fps=\"20\" duration=\"9\"", 60, 1, true},
        {"stopped=\"1\"", 1000, 0, false},
        {"duration=\"0\"", 1000, 1, true},    // at most one in an update
        {"fps=\"0\"", 250, 2, true},
    };
    for (const auto& [attributes, elapsed, frame, playing] : cases)
    {
        const AnimatedImage& animation = loadAnimation("Animation", attributes);
        update(elapsed);
        EXPECT_EQ(shown(), frame) << attributes << elapsed;
        EXPECT_EQ(animation.playing, playing) << attributes << elapsed;
    }
}

// A period of "3,1" means rests of 3 seconds, give or take 1. The animation begins with a rest, so
// the first pause is measured like the others.
TEST_F(Animations, mayRestBetweenPlays)
{
    const AnimatedImage& animation = loadAnimation("PeriodicAnimation", "period=\"3,1\"");
    std::vector<double> pauses;
    for (double pause = 0; pauses.size() < 5; pause += 10)
    {
        update(10);
        if (!animation.playing)
            continue;
        pauses.push_back(pause);
        while (animation.playing)
            update(10);
        // The loop's own step then adds 10 for the update in which the play ended.
        pause = 0;
    }
    for (const double pause : pauses)
    {
        EXPECT_GE(pause, 1980);
        EXPECT_LE(pause, 4020);    // the updates in which a rest begins and ends count too
    }
}

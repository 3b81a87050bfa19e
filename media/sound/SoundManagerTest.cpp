/*
 * Runs a real SoundManager, with its loader thread, against a fake factory whose map of playing
 * files and their volumes shows what is heard. Sounds start only after loading, so the tests wait
 * for a file to appear there before they check it. Time passes only through update, which makes
 * fades and repeats exact.
 */
#include "media/sound/SoundManager.h"

#include "core/FakeApplication.h"
#include "core/TestWait.h"
#include "media/sound/FakeSoundFactory.h"

#include <gtest/gtest.h>

namespace
{

class SoundManagerTest : public testing::Test
{
protected:
    struct Game : FakeApplication
    {
        std::string language = "en";
        std::string getDataPath(const std::string& path) const override
        {
            // Puts the current language in place of the mark: "{loc}/hello.ogg" becomes
            // "en/hello.ogg".
            const size_t place = path.find("{loc}");
            return place == std::string::npos ? path : std::string(path).replace(place, 5, language);
        }
        SoundManager sounds;
    };

    void SetUp() override
    {
        game.device.files["sounds.xml"] = R"(<Sounds>
            <Effects>
                <Sound name="click" volume="0.5"><Voice file="click.ogg"/></Sound>
                <Sound name="splash"><Voice file="splash1.ogg"/><Voice file="splash2.ogg"/></Sound>
                <Sound name="silent"/>
                <Sound name="found" volume="0.8" alone="1"><Voice file="found.ogg"/></Sound>
                <Sound name="won" alone="1"><Voice file="won.ogg"/></Sound>
            </Effects>
            <Voices><Sound name="hello"><Voice file="{loc}/hello.ogg"/></Sound></Voices>
        </Sounds>)";
        ASSERT_TRUE(game.sounds.load("sounds.xml"));
    }

    bool isHeard(const std::string& file)
    {
        return waitUntil([&] { return factory.playing.contains(file); });
    }

    // Declared before the game, so it outlives the manager and the sounds it made.
    FakeSoundFactory factory;
    Game game;
    SoundManager& sounds = game.sounds;
};

TEST_F(SoundManagerTest, aSoundIsHeardOnceItIsLoadedUnlessStoppedBefore)
{
    const int stopped = sounds.play("click");
    sounds.stop("click", stopped);
    EXPECT_NE(sounds.play("splash"), stopped);
    EXPECT_TRUE(waitUntil([&] { return !factory.playing.empty(); }));
    EXPECT_FALSE(factory.playing.contains("click.ogg"));

    sounds.play("click");
    ASSERT_TRUE(isHeard("click.ogg"));
    EXPECT_EQ(factory.playing["click.ogg"], 0.5f);

    // The clock hasn't moved, so this play returns the channel that already rings, and stopping it
    // silences the click.
    sounds.stop("click", sounds.play("click"));
    EXPECT_FALSE(factory.playing.contains("click.ogg"));
}

TEST_F(SoundManagerTest, switchesAndTablesDecideWhatPlays)
{
    // A name is looked up in one table only, and "silent" was left out on reading because it has
    // no voice.
    EXPECT_EQ(sounds.play("hello"), 0);
    EXPECT_EQ(sounds.play("click", SoundTable::Voices), 0);
    EXPECT_EQ(sounds.play("silent"), 0);
    EXPECT_EQ(sounds.play(""), 0);

    sounds.soundEffectsOn = false;
    EXPECT_EQ(sounds.playIfEnabled("click"), 0);
    EXPECT_NE(sounds.playIfEnabled("hello", SoundTable::Voices), 0);
    sounds.voicesOn = false;
    EXPECT_EQ(sounds.playIfEnabled("hello", SoundTable::Voices), 0);
}

TEST_F(SoundManagerTest, aFanfareEndsTheOneBefore)
{
    sounds.play("found");
    ASSERT_TRUE(isHeard("found.ogg"));
    sounds.play("click");
    sounds.play("won");
    ASSERT_TRUE(isHeard("won.ogg"));
    // Half of the 400 ms fade takes 0.8 down to 0.4; the second half ends it. The click between
    // the two fanfares isn't marked alone, so it neither fades nor makes another fade.
    sounds.update(200);
    EXPECT_FLOAT_EQ(factory.playing["found.ogg"], 0.4f);
    sounds.update(200);
    EXPECT_FALSE(factory.playing.contains("found.ogg"));
    EXPECT_TRUE(factory.playing.contains("won.ogg"));
    EXPECT_TRUE(isHeard("click.ogg"));
}

TEST_F(SoundManagerTest, theSameSoundAtOncePlaysOnce)
{
    const int channel = sounds.play("click");
    EXPECT_EQ(sounds.play("click"), channel);
    // 60 ms is past the 50 ms in which a repeat counts as the same sound.
    sounds.update(60);
    EXPECT_NE(sounds.play("click"), channel);
}

TEST_F(SoundManagerTest, spokenLinesFollowTheLanguage)
{
    sounds.play("hello", SoundTable::Voices);
    EXPECT_TRUE(isHeard("en/hello.ogg"));
    // The path now differs from the loaded one, so the next play loads a new file.
    game.language = "de";
    sounds.play("hello", SoundTable::Voices);
    EXPECT_TRUE(isHeard("de/hello.ogg"));
}

}

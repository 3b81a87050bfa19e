/*
 * Runs the music manager with a fake sound factory and checks which files play, how loud and from
 * which position. Files load in their own time, so the tests poll for the start of a track, while
 * the time for fades is passed to update() as a number. Clearing the factory's map of playing
 * files stands for a track that has reached its end.
 */
#include "media/sound/MusicManager.h"

#include "core/FakeApplication.h"
#include "core/TestWait.h"
#include "media/sound/FakeSoundFactory.h"

#include <chrono>
#include <gtest/gtest.h>

namespace
{

class MusicManagerTest : public testing::Test
{
protected:
    void SetUp() override
    {
        game.device.files["music.xml"] = R"(<Music>
            <Track name="dusk" file="dusk.ogg" volume="0.8"/>
            <Track name="dawn" file="dawn.ogg"/>
            <Track name="noon" file="noon.ogg"/>
            <PlayList name="menu"><Item track="dusk"/></PlayList>
            <PlayList name="day"><Item track="dawn"/><Item track="noon"/></PlayList>
        </Music>)";
        ASSERT_TRUE(music.load("music.xml"));
    }

    bool isHeard(const std::string& track, int seconds = 30)
    {
        return waitUntil(
            [&]
            {
                // A step of 0 starts what has loaded or follows what has ended, but leaves the
                // fades where they are.
                music.update(0);
                return factory.playing.contains("data/" + track);
            },
            std::chrono::seconds(seconds));
    }
    // Enters a file that does not play with volume 0, after which it counts as playing. Ask only
    // for files that were heard.
    float volumeOf(const std::string& track) { return factory.playing["data/" + track]; }

    // Declared before the manager and so destroyed after it: the sounds write to the factory when
    // they go.
    FakeSoundFactory factory;
    FakeApplication game;
    MusicManager music;
};

TEST_F(MusicManagerTest, aNewPlayListTakesOverWithinASecond)
{
    music.setPlayList("menu");
    ASSERT_TRUE(isHeard("dusk.ogg"));
    music.update(1000);
    EXPECT_FLOAT_EQ(volumeOf("dusk.ogg"), 0.8f);

    music.setPlayList("day");
    ASSERT_TRUE(isHeard("dawn.ogg"));
    EXPECT_EQ(volumeOf("dawn.ogg"), 0);
    // Both fades stand at 0.5, and sin(pi / 4) = 0.7071 applies to each, times the track volume of
    // 0.8 for dusk.
    music.update(500);
    EXPECT_NEAR(volumeOf("dusk.ogg"), 0.8f * 0.7071f, 0.001f);
    EXPECT_NEAR(volumeOf("dawn.ogg"), 0.7071f, 0.001f);
    music.update(500);
    EXPECT_FALSE(factory.playing.contains("data/dusk.ogg"));
    EXPECT_FLOAT_EQ(volumeOf("dawn.ogg"), 1);

    // Neither an unknown list nor the current one restarts the music or its fade.
    music.setPlayList("nowhere");
    music.setPlayList("day");
    EXPECT_EQ(music.getCurrentPlayList(), "day");
    EXPECT_FLOAT_EQ(volumeOf("dawn.ogg"), 1);

    music.appVolumeFactor() = 0;
    music.update(16);
    EXPECT_EQ(volumeOf("dawn.ogg"), 0);
    EXPECT_TRUE(music.isPlaying());
}

TEST_F(MusicManagerTest, musicBeginsWhenTheSoundDeviceComes)
{
    factory.hasDevice = false;
    music.setPlayList("menu");
    // Waits a full second, enough for the file to load while play() keeps failing.
    EXPECT_FALSE(isHeard("dusk.ogg", 1));
    EXPECT_FALSE(music.isPlaying());
    factory.hasDevice = true;
    EXPECT_TRUE(isHeard("dusk.ogg"));
}

TEST_F(MusicManagerTest, aPlayListGoesOnWhereItWasLeft)
{
    music.setPlayList("day");
    ASSERT_TRUE(isHeard("dawn.ogg"));
    // Dawn counts as ended, so the next update goes on to noon.
    factory.playing.clear();
    ASSERT_TRUE(isHeard("noon.ogg"));
    music.setPosition(40000);

    music.setPlayList("menu");
    ASSERT_TRUE(isHeard("dusk.ogg"));
    EXPECT_EQ(music.getPosition(), 0);
    // Completes the fade of noon. Otherwise its old sound, which has the same file name, could be
    // taken for the new one.
    music.update(1000);
    music.setPlayList("day");
    ASSERT_TRUE(isHeard("noon.ogg"));
    EXPECT_EQ(music.getPosition(), 40000);

    music.playMusic("dusk");    // a scene with music of its own
    music.setPlayList("day");
    // Noon is still loading again here; the answer is the start position stored for it.
    EXPECT_EQ(music.getPosition(), 40000);
}

TEST_F(MusicManagerTest, aPlayListGoesRoundAndLeavesOutBrokenTracks)
{
    music.setPlayList("day");
    ASSERT_TRUE(isHeard("dawn.ogg"));
    factory.playing.clear();
    ASSERT_TRUE(isHeard("noon.ogg"));

    factory.broken.insert("data/dawn.ogg");
    factory.playing.clear();
    // Dawn comes round, fails to load and leaves the list, so noon follows itself.
    EXPECT_TRUE(isHeard("noon.ogg"));
}

TEST_F(MusicManagerTest, aSingleTrackReplacesThePlayListAndGoesOnWhereItWas)
{
    music.setPlayList("menu");
    ASSERT_TRUE(isHeard("dusk.ogg"));
    music.update(1000);

    EXPECT_FALSE(music.playMusic("nothing"));
    EXPECT_TRUE(music.playMusic("noon"));
    // Set while the file is loading, and applied when the music starts.
    music.setPosition(1500);
    EXPECT_FALSE(music.isCurrentMusicReady());
    ASSERT_TRUE(isHeard("noon.ogg"));
    EXPECT_TRUE(music.isCurrentMusicReady());
    // Only steps of 0 have passed since the change, so dusk has not begun to fade.
    EXPECT_TRUE(factory.playing.contains("data/dusk.ogg"));
    music.update(1000);
    EXPECT_FALSE(factory.playing.contains("data/dusk.ogg"));
    EXPECT_EQ(music.getPosition(), 1500);
    EXPECT_EQ(music.getCurrentPlayList(), "");

    // Dusk is no longer the current music, so this leaves noon alone.
    music.stopMusic("dusk");
    EXPECT_TRUE(music.isPlaying());
    music.stopMusic("noon");
    EXPECT_FALSE(music.isPlaying());
    EXPECT_TRUE(factory.playing.empty());
}

}

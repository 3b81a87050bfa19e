/*
 * Plays generated tones through OpenAL Soft's null driver, which keeps real time but needs no
 * sound card. The tests with a parameter run twice, with true for streamed music and false for
 * decoded effects. Ends are awaited by polling, since a voice leaves the list only in the
 * factory's update(), and the output is paused wherever a slow machine could spoil a check.
 * Drivers are chosen through environment variables.
 */
#include "media/sound/OpenAlSound.h"

#include "core/TestWait.h"

#include <Poco/TemporaryFile.h>
#include <chrono>
#include <cmath>
#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <gtest/gtest.h>
#include <thread>

namespace
{

// The type decides the width of the field: 16u takes four bytes, uint16_t(16) two. The bytes keep
// the machine's order, and WAV expects the lowest first.
template <class T> void append(std::string& bytes, T value)
{
    bytes.append(reinterpret_cast<const char*>(&value), sizeof value);
}

// A mono WAV file with a tone.
std::string makeTone(int milliseconds)
{
    constexpr uint32_t rate = 22050;
    // Two bytes per sample: 100 ms give 22050 x 100 / 1000 = 2205 samples, or 4410 bytes.
    const uint32_t size = rate * milliseconds / 1000 * 2;
    std::string bytes = "RIFF";
    // Counts all that follows this field: 4 for "WAVE", 24 for the format chunk, 8 for the head of
    // the data chunk, then the samples.
    append(bytes, 36 + size);
    bytes += "WAVEfmt ";
    // The format chunk has 16 bytes: PCM, one channel, samples per second, bytes per second, bytes
    // per frame, bits per sample.
    append(bytes, 16u);
    append(bytes, uint16_t(1));
    append(bytes, uint16_t(1));
    append(bytes, rate);
    append(bytes, rate * 2);
    append(bytes, uint16_t(2));
    append(bytes, uint16_t(16));
    bytes += "data";
    append(bytes, size);
    // A step of 0.1 radians per sample makes about 351 Hz, at a quarter of the full amplitude.
    for (uint32_t i = 0; i < size / 2; ++i)
        append(bytes, int16_t(8000 * std::sin(i * 0.1)));
    return bytes;
}

class OpenAlSoundTest : public testing::TestWithParam<bool>
{
protected:
    void SetUp() override
    {
        // Set before the factory is created, so that it finds the null driver from the start.
        setenv("ALSOFT_DRIVERS", "null", true);
        factory = createOpenAlSoundFactory();
        ASSERT_TRUE(factory);
        sound = factory->createSound();
    }

    std::string write(const std::string& bytes) const
    {
        // The unnamed stream is closed at the end of the statement, so the whole file is on disk
        // when the path is returned.
        std::ofstream(file.path(), std::ios::binary) << bytes;
        return file.path();
    }

    bool ends(int channel)
    {
        return waitUntil(
            [&]
            {
                // Without this the ended voice would not be erased.
                factory->update();
                return !sound->isPlaying(channel);
            });
    }

    const Poco::TemporaryFile file;
    std::unique_ptr<SoundFactory> factory;
    std::unique_ptr<BaseSound> sound;
};

TEST_P(OpenAlSoundTest, playsToItsEndOrRoundAndRound)
{
    ASSERT_TRUE(sound->load(write(makeTone(100)), GetParam()));
    ASSERT_TRUE(sound->play(1, false, 1));
    ASSERT_TRUE(sound->play(2, true, 1));
    EXPECT_TRUE(sound->isPlaying(1));
    EXPECT_TRUE(ends(1));

    factory->pauseAll(true);    // or a busy machine lets it come round again before we look
    sound->setPosition(2, 50);
    EXPECT_GE(sound->getPosition(2), 50);
    factory->pauseAll(false);
    // Longer than the 100 ms tone: a voice that did not loop would be over by now.
    std::this_thread::sleep_for(std::chrono::milliseconds(150));
    factory->update();
    EXPECT_TRUE(sound->isPlaying(2));
    EXPECT_LE(sound->getPosition(2), 100);

    factory->pauseAll(true);
    const int position = sound->getPosition(2);
    std::this_thread::sleep_for(std::chrono::milliseconds(40));
    // A voice at rest must not be taken for one that has ended.
    factory->update();
    EXPECT_TRUE(sound->isPlaying(2));
    EXPECT_EQ(sound->getPosition(2), position);
    factory->pauseAll(false);
    sound->stop(2);
    EXPECT_FALSE(sound->isPlaying(2));
}

TEST_P(OpenAlSoundTest, aFileThatIsNoSoundStaysSilent)
{
    EXPECT_FALSE(sound->load(write("OggS and then nothing"), GetParam()));
    // The failed load left no path, so there is nothing to play.
    EXPECT_FALSE(sound->play(1, false, 1));
}

// An update may change the files of a game that runs.
TEST_P(OpenAlSoundTest, aFileThatIsCutMeanwhileOnlyEndsEarlier)
{
    const std::string tone = makeTone(2000);
    // Half of the tone, then the 44 bytes of the header with three samples, then an empty file.
    for (const size_t left : {tone.size() / 2, size_t(50), size_t(0)})
        for (const bool playsAlready : {true, false})
        {
            ASSERT_TRUE(sound->load(write(tone), GetParam()));
            factory->pauseAll(true);    // or a busy machine lets it end before we look
            if (playsAlready)
                sound->play(1, false, 1);
            std::filesystem::resize_file(file.path(), left);
            // An effect was decoded by load(), but music may read on from the file that has been
            // cut.
            if (!playsAlready)
                sound->play(1, false, 1);
            // 2500 lies beyond the 2000 ms of the tone, which only music is asked to accept.
            sound->setPosition(1, GetParam() ? 2500 : 1900);
            EXPECT_GE(sound->getPosition(1), 1900);    // a scene goes by its music, also past the end
            factory->pauseAll(false);
            // However little is left, the voice has to end and not wait for more samples.
            EXPECT_TRUE(ends(1)) << left << " bytes are left";
        }
}

// A card that another program holds, say, can be opened and yet play nothing.
TEST(OpenAlSound, goesOnLookingForADeviceThatPlays)
{
    const Poco::TemporaryFile settings, file;
    std::ofstream(settings.path()) << "[oss]\ndevice = /dev/null\n";
    setenv("ALSOFT_CONF", settings.path().c_str(), true);
    setenv("ALSOFT_DRIVERS", "oss", true);
    testing::internal::CaptureStderr();
    const std::unique_ptr<SoundFactory> factory = createOpenAlSoundFactory();
    // Creation must not log a "Sound:" line for the device that plays nothing.
    const std::string log = testing::internal::GetCapturedStderr();
    EXPECT_EQ(log.find("Sound:"), std::string::npos) << log;
    const std::unique_ptr<BaseSound> sound = factory->createSound();
    std::ofstream(file.path(), std::ios::binary) << makeTone(100);
    // Loading works without a device; only play() depends on one.
    ASSERT_TRUE(sound->load(file.path(), false));
    EXPECT_FALSE(sound->play(1, false, 1));

    setenv("ALSOFT_DRIVERS", "null", true);
    EXPECT_TRUE(waitUntil(
        [&]
        {
            // Gives the output the chance to look for a device again, now with the null driver.
            factory->update();
            return sound->play(1, false, 1);
        }));
    // The environment belongs to the whole process, and the settings file is deleted at the end of
    // this test.
    unsetenv("ALSOFT_CONF");
}

// The empty prefix gives names such as OpenAlSoundTest.aFileThatIsNoSoundStaysSilent/music.
INSTANTIATE_TEST_SUITE_P(, OpenAlSoundTest, testing::Bool(),
                         [](const auto& info) { return info.param ? "music" : "effect"; });

}

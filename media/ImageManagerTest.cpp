/*
 * Checks where pictures come from, how long they stay and who waits for whom. Most tests cannot
 * look into the cache, so they count the reads of SlowDevice: no new read means that the picture
 * was still there. The same device can hold back one file until its gate is opened, which lets a
 * test stop the loader thread in the middle of a picture. The game's pictures lie in the folders
 * "1x" and "2x", the second at half scale.
 */
#include "media/ImageManager.h"

#include "core/FakeApplication.h"
#include "core/NoMoreThreads.h"
#include "framework/ScreenMetrics.h"
#include "framework/TestPicture.h"
#include "media/ImageLoaderThread.h"

#include <atomic>
#include <functional>
#include <future>
#include <gtest/gtest.h>

namespace
{
std::string makePicture(int width, int height)
{
    return ::makePicture(width, height, std::vector<uint32_t>(width * height, 0xFF787878));
}

// Its files can be read as slowly as a test needs.
class SlowDevice : public FakeDevice
{
public:
    std::atomic<int> reads = 0;
    std::promise<void> gate;
    // Shared, so that several reads can wait for the gate, and once it is open later reads pass at
    // once.
    std::shared_future<void> opened = gate.get_future();
    std::string slowFile;

    bool readFile(const std::string& path, std::string& text) override
    {
        if (!FakeDevice::readFile(path, text))
            return false;
        // Counted before the waiting, so a test can see that a slow read has begun. Files that are
        // not there do not count.
        ++reads;
        if (path == slowFile)
            opened.wait();
        return true;
    }
    bool loadImage(const std::string& path, bool keepPixels, ScalingImage& image) override
    {
        std::string bytes;
        // Pictures with a full path take the same way and are counted and held back too.
        return readFile(path, bytes) && image.load(bytes, keepPixels);
    }
};

class ImageManagerTest : public testing::Test
{
protected:
    struct Game : FakeApplication
    {
        ImageManager images;
        std::string getImagePath(const std::string& path, int index) const override
        {
            return joinPath(images.getResolutions().at(index).name, path);
        }
    };

    void SetUp() override { images.setResolutions({{"1x", 1}, {"2x", 0.5f}}, false); }

    ScreenMetrics metrics;
    Game game;
    SlowDevice device;
    ImageManager& images = game.images;
};

TEST_F(ImageManagerTest, aPictureComesFromTheFirstFolderThatHasIt)
{
    device.files = {{"1x/sun.png", makePicture(8, 4)},
                    {"2x/sun.png", makePicture(16, 8)},
                    {"2x/moon.png", makePicture(10, 6)},
                    {"1x/broken.png", "P6"},
                    {"save/ad.png", makePicture(3, 2)}};

    EXPECT_EQ(images.getImage("sun.png")->getWidth(), 8);
    // Only the second folder has the moon: 10 pixels at a scale of 0.5 make a width of 5.
    EXPECT_EQ(images.getImage("moon.png")->getWidth(), 5);
    EXPECT_EQ(images.getImage("broken.png"), nullptr);
    EXPECT_EQ(images.getImage("none.png"), nullptr);
    EXPECT_EQ(images.getImage(""), nullptr);

    const ScalingImage* ad = images.getImage("ad.png", {.fromSaveFolder = true});
    ASSERT_NE(ad, nullptr);
    // Both ways of asking lead to the same full path and so to the same entry.
    EXPECT_EQ(ad, images.getImage("save/ad.png", {.exactPath = true}));
    EXPECT_EQ(ad->getHeight(), 2);

    // One that is downloaded later is found then.
    EXPECT_EQ(images.getImage("late.png", {.fromSaveFolder = true}), nullptr);
    device.files["save/late.png"] = makePicture(1, 1);
    EXPECT_NE(images.getImage("late.png", {.fromSaveFolder = true}), nullptr);
}

TEST_F(ImageManagerTest, aPictureLivesAsLongAsSomebodyNeedsIt)
{
    device.files["1x/sun.png"] = makePicture(8, 4);
    // The question itself loads what is missing: after a false the picture is in the cache again,
    // reserved and without a reference.
    const auto isCached = [&]
    {
        const int before = device.reads;
        images.preload("sun.png");
        return device.reads == before;
    };

    images.getImage("sun.png");
    images.getImage("sun.png");
    images.releaseImage("sun.png");
    EXPECT_TRUE(isCached());
    images.releaseImage("sun.png");
    // The budget is 0 here, so the picture went with its last reference.
    EXPECT_FALSE(isCached());

    // Takes away the copy that the question above has just loaded.
    images.purgeUnused();
    EXPECT_FALSE(isCached());

    images.setUnloadingEnabled(false);
    images.getImage("sun.png");
    images.releaseImage("sun.png");
    // If this one counted, the references would fall to -1, the next getImage would bring them to
    // 0, and purgeUnused would drop a picture in use.
    images.releaseImage("sun.png");    // one too many
    EXPECT_TRUE(isCached());
    images.getImage("sun.png");
    images.purgeUnused();
    EXPECT_TRUE(isCached());
}

TEST_F(ImageManagerTest, withinABudgetPicturesStayForTheNextTime)
{
    for (const char* name : {"1x/a.png", "1x/b.png", "1x/c.png", "1x/d.png"})
        device.files[name] = makePicture(10, 10);    // 400 bytes each
    // Room for two pictures, as three take 1200 bytes.
    images.setBudget(1000);
    const auto readAfter = [&](const std::function<void()>& action)
    {
        const int before = device.reads;
        action();
        return device.reads - before;
    };
    const auto show = [&](const std::string& name)
    {
        images.getImage(name);
        images.releaseImage(name);
    };

    // a, b and c are read once each, and a is found the second time. When c arrives, b has waited
    // longest and goes.
    EXPECT_EQ(readAfter([&] { show("a.png"), show("b.png"), show("a.png"), show("c.png"); }), 3);
    EXPECT_EQ(readAfter([&] { show("a.png"), show("c.png"); }), 0);
    EXPECT_EQ(readAfter([&] { show("b.png"); }), 1) << "it was used least";

    // What is loaded ahead waits for its screen, however much there is.
    images.purgeUnused();
    for (const char* name : {"a.png", "b.png", "c.png", "d.png"})
        images.preload(name);
    // All four are still there with 1600 bytes, as preloaded pictures are reserved and the budget
    // passes them over.
    EXPECT_EQ(readAfter([&] { images.preload("a.png"); }), 0);
    images.dropSurplus();
    // Without reservations a and b, the first loaded, had to go. c and d are asked for first,
    // because loading a and b again pushes them out.
    EXPECT_EQ(readAfter([&] { images.preload("c.png"), images.preload("d.png"); }), 0);
    EXPECT_EQ(readAfter([&] { images.preload("a.png"), images.preload("b.png"); }), 2);
}

TEST_F(ImageManagerTest, pixelsAreKeptForThoseWhoAskAndNeverHalved)
{
    device.files["1x/mask.png"] = makePicture(8, 4);
    images.setResolutions({{"1x", 1}}, true);

    ScalingImage* image = images.getImage("mask.png");
    // Halved, the picture has 4 pixels across but still counts as 8 wide, so layouts do not change
    // with the shrinking.
    EXPECT_EQ(image->getPixelWidth(), 4);
    EXPECT_EQ(image->getWidth(), 8);
    EXPECT_EQ(image->getPixels(), nullptr);

    // Decoded again in its place: the pointer from before stays valid and now shows all 8 pixels.
    EXPECT_EQ(images.getImage("mask.png", {.keepPixels = true}), image);
    ASSERT_NE(image->getPixels(), nullptr);
    EXPECT_EQ(image->getPixelWidth(), 8);
    EXPECT_EQ(image->getWidth(), 8);
}

TEST_F(ImageManagerTest, theGameWaitsForTheLoaderOnlyWhereItMust)
{
    device.files = {{"1x/slow.png", makePicture(2, 2)}, {"1x/quick.png", makePicture(2, 2)}};
    device.slowFile = "1x/slow.png";

    ImageLoaderThread loader;
    loader.queueImage("slow.png");
    // The loader must be inside the slow picture first, or the quick one would prove nothing about
    // waiting.
    while (device.reads == 0)
        std::this_thread::yield();
    EXPECT_NE(images.getImage("quick.png"), nullptr);

    auto needed = std::async(std::launch::async, [&] { return images.getImage("slow.png"); });
    // The second request for the slow picture waits for the loader and does not read the file
    // itself.
    EXPECT_EQ(needed.wait_for(std::chrono::milliseconds(20)), std::future_status::timeout);
    device.gate.set_value();
    EXPECT_NE(needed.get(), nullptr);
    EXPECT_EQ(device.reads, 2);    // each picture once
}

TEST_F(ImageManagerTest, picturesComeAlsoWhenThereAreNoMoreThreads)
{
    device.files = {{"1x/a.png", makePicture(2, 2)}};
    ImageLoaderThread loader;
    const NoMoreThreads busy;
    loader.queueImage("a.png");
    // The picture is there as soon as queueImage returns, so without a thread the work is done
    // within the call.
    EXPECT_TRUE(images.reserve("a.png"));
    EXPECT_TRUE(loader.isIdle());
}

}

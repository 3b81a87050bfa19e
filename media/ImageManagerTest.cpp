#include "media/ImageManager.h"

#include "core/FakeApplication.h"
#include "core/Strings.h"
#include "media/ImageLoaderThread.h"

#include <atomic>
#include <future>
#include <gtest/gtest.h>

namespace
{

std::string makePicture(int width, int height)
{
    return formatString("P6 %d %d 255\n", width, height) + std::string(width * height * 3, 'x');
}

// Its files can be read as slowly as a test needs.
class SlowDevice : public FakeDevice
{
public:
    std::atomic<int> reads = 0;
    std::promise<void> gate;
    std::shared_future<void> opened = gate.get_future();
    std::string slowFile;

    bool readFile(const std::string& path, std::string& text) override
    {
        if (!FakeDevice::readFile(path, text))
            return false;
        ++reads;
        if (path == slowFile)
            opened.wait();
        return true;
    }
    bool loadImage(const std::string& path, bool keepPixels, ScalingImage& image) override
    {
        std::string bytes;
        return readFile(path, bytes) && image.load(bytes, keepPixels);
    }
};

class ImageManagerTest : public testing::Test
{
protected:
    struct Game : FakeApplication
    {
        ImageManager images;
        ImageManager* getImageManager() override { return &images; }
        std::string getImagePath(const std::string& path, int index) const override
        {
            return joinPath(images.getResolutions().at(index).name, path);
        }
    };

    void SetUp() override { images.setResolutions({{"1x", 1}, {"2x", 0.5f}}, false); }

    Game game;
    SlowDevice device;
    ImageManager& images = game.images;
};

TEST_F(ImageManagerTest, aPictureComesFromTheFirstFolderThatHasIt)
{
    device.files = {{"1x/sun.ppm", makePicture(8, 4)},
                    {"2x/sun.ppm", makePicture(16, 8)},
                    {"2x/moon.ppm", makePicture(10, 6)},
                    {"1x/broken.ppm", "P6"},
                    {"save/ad.ppm", makePicture(3, 2)}};

    EXPECT_EQ(images.getImage("sun.ppm")->getWidth(), 8);
    EXPECT_EQ(images.getImage("moon.ppm")->getWidth(), 5);
    EXPECT_EQ(images.getImage("broken.ppm"), nullptr);
    EXPECT_EQ(images.getImage("none.ppm"), nullptr);
    EXPECT_EQ(images.getImage(""), nullptr);

    const ScalingImage* ad = images.getImage("ad.ppm", {.fromSaveFolder = true});
    ASSERT_NE(ad, nullptr);
    EXPECT_EQ(ad, images.getImage("save/ad.ppm", {.exactPath = true}));
    EXPECT_EQ(ad->getHeight(), 2);

    // One that is downloaded later is found then.
    EXPECT_EQ(images.getImage("late.ppm", {.fromSaveFolder = true}), nullptr);
    device.files["save/late.ppm"] = makePicture(1, 1);
    EXPECT_NE(images.getImage("late.ppm", {.fromSaveFolder = true}), nullptr);
}

TEST_F(ImageManagerTest, aPictureLivesAsLongAsSomebodyNeedsIt)
{
    device.files["1x/sun.ppm"] = makePicture(8, 4);
    const auto isCached = [&]
    {
        const int before = device.reads;
        images.preload("sun.ppm");
        return device.reads == before;
    };

    images.getImage("sun.ppm");
    images.getImage("sun.ppm");
    images.releaseImage("sun.ppm");
    EXPECT_TRUE(isCached());
    images.releaseImage("sun.ppm");
    EXPECT_FALSE(isCached());

    images.purgeUnused();
    EXPECT_FALSE(isCached());

    images.setUnloadingEnabled(false);
    images.getImage("sun.ppm");
    images.releaseImage("sun.ppm");
    images.releaseImage("sun.ppm");    // one too many
    EXPECT_TRUE(isCached());
    images.getImage("sun.ppm");
    images.purgeUnused();
    EXPECT_TRUE(isCached());
}

TEST_F(ImageManagerTest, pixelsAreKeptForThoseWhoAskAndNeverHalved)
{
    device.files["1x/mask.ppm"] = makePicture(8, 4);
    images.setResolutions({{"1x", 1}}, true);

    ScalingImage* image = images.getImage("mask.ppm");
    EXPECT_EQ(image->getPixelWidth(), 4);
    EXPECT_EQ(image->getWidth(), 8);
    EXPECT_EQ(image->getPixels(), nullptr);

    EXPECT_EQ(images.getImage("mask.ppm", {.keepPixels = true}), image);
    ASSERT_NE(image->getPixels(), nullptr);
    EXPECT_EQ(image->getPixelWidth(), 8);
    EXPECT_EQ(image->getWidth(), 8);
}

TEST_F(ImageManagerTest, theGameWaitsForTheLoaderOnlyWhereItMust)
{
    device.files = {{"1x/slow.ppm", makePicture(2, 2)}, {"1x/quick.ppm", makePicture(2, 2)}};
    device.slowFile = "1x/slow.ppm";

    ImageLoaderThread loader;
    loader.queueImage("slow.ppm");
    while (device.reads == 0)
        std::this_thread::yield();
    EXPECT_NE(images.getImage("quick.ppm"), nullptr);

    auto needed = std::async(std::launch::async, [&] { return images.getImage("slow.ppm"); });
    EXPECT_EQ(needed.wait_for(std::chrono::milliseconds(20)), std::future_status::timeout);
    device.gate.set_value();
    EXPECT_NE(needed.get(), nullptr);
    EXPECT_EQ(device.reads, 2);    // each picture once
}

}

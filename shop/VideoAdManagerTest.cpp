/*
 * Loads a list of two advertisements, one of them without files, and follows it through screens,
 * elements and playing, up to a change of the setting.
 */
#include "shop/VideoAdManager.h"
#include "core/FakeApplication.h"
#include "ui/LayoutManager.h"

#include <gmock/gmock.h>

using testing::ElementsAre;
using testing::Pointee;

namespace
{
// loadConfig returns at once on a device without video ads, so the test needs this answer.
struct DeviceWithAds : FakeDevice
{
    bool hasVideoAds() const override { return true; }
};

struct VideoAdManagerTest : testing::Test, FakeApplication
{

    DeviceWithAds device;
    LayoutManager layouts;
    VideoAdManager ads;
};
}

TEST_F(VideoAdManagerTest, adsHaveScreensAndElementsAndPlayWhenAsked)
{
    device.files["data/aspect/4x3/videoads/videoads.json"] =
        R"({"Promo": {"layout": "intro.xml", "files": ["a.mp4", "/b.mp4"]}, "Empty": {"layout": "intro.xml"}})";
    // The empty element name is skipped, and "Fire" finds nothing because "Empty" has no files.
    config.setString("video_ad_show_elements", R"({"Promo": ["Lava", ""], "Empty": ["Fire"]})");
    ads.loadConfig("videoads/videoads.json");
    EXPECT_TRUE(layouts.isKnown("videoad_promo_layout"));
    EXPECT_FALSE(layouts.isKnown("videoad_empty_layout"));
    EXPECT_THAT(ads.findFiles("Lava"), Pointee(ElementsAre("videoads/a.mp4", "b.mp4")));
    EXPECT_EQ(ads.findFiles("Fire"), nullptr);

    std::vector<std::string> files;
    // This list is still empty, so nothing plays, and the check below finds a single video.
    sendEvent("play_video_ad", nullptr, &files);
    files = {"videoads/a.mp4"};
    sendEvent("play_video_ad", nullptr, &files);
    EXPECT_THAT(device.videos, ElementsAre("data/videoads/a.mp4"));

    config.setString("video_ad_show_elements", R"({"Promo": ["Fire"]})");
    // The elements are assigned anew, and "Lava" is no longer among them.
    sendEvent("event_config_file_update");
    EXPECT_EQ(ads.findFiles("Lava"), nullptr);
}

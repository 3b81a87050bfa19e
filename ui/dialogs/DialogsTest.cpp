#include "ui/FakeScreens.h"
#include "ui/PropertyValues.h"
#include "ui/dialogs/LayoutsDictionary.h"
#include "ui/dialogs/MessageBoxDebugCheat.h"
#include "ui/dialogs/ShareLink.h"
#include "ui/dialogs/WaitScreen.h"

#include <gtest/gtest.h>

namespace
{

struct PlainDevice : FakeDevice
{
    bool hasNativeWaitIndicator() const override { return native; }
    bool native = false;
};

}

TEST(WaitScreens, coverTheScreenAndTakeAllPresses)
{
    FakeScreens game;
    const Layout* screen = game.show("Game", "<Layout><Widget name='below'/></Layout>");
    PlainDevice device;
    for (const bool native : {false, true})
    {
        device.native = native;
        showWaitScreen(std::make_unique<ChangeLangWaitScreen>());
        showWaitScreen(std::make_unique<CloudSaveWaitScreen>());    // in place of the first
        EXPECT_EQ(screen->getChildren().size(), native ? 1u : 3u);
        EXPECT_EQ(game.touchDown({5, 5}), !native);
        hideWaitScreen();
        EXPECT_EQ(screen->getChildren().size(), 1u);
        EXPECT_EQ(getWaitScreen(), nullptr);
    }
}

TEST(LayoutsDictionary, translatesBothWays)
{
    FakeApplication game;
    game.device.files[game.getDataPath("data/layouts_dictionary.xml")] =
        "<D><shop>Shop</shop><bank>Shop</bank><a/></D>";
    EXPECT_EQ(getLayoutsDictionaryText("bank"), "Shop");
    EXPECT_EQ(findLayoutsDictionaryKey("Shop"), "shop");
    EXPECT_EQ(getLayoutsDictionaryText("nothing"), "");
    EXPECT_EQ(findLayoutsDictionaryKey(""), "");
}

TEST(ShareLink, tellsWhichGameItComesFrom)
{
    FakeApplication game;
    setServices("share_page_address https://example.com/game");
    EXPECT_EQ(buildPostTypeLink(), "https://example.com/game?post_type=qv_win32_paid");
}

TEST(SettingsBox, showsNoSecrets)
{
    FakeApplication game;
    for (const char* key : {"social_AccessToken", "save_secret", "options_pin_code", "Password", "save_key"})
    {
        game.config.setString(key, "1234");
        EXPECT_EQ(MessageBoxDebugCheat::describeSetting(key), key + std::string(" = ***"));
    }
    for (const char* key : {"hints", "fortune_spin_price"})
    {
        game.config.setString(key, "3");
        EXPECT_EQ(MessageBoxDebugCheat::describeSetting(key), key + std::string(" = 3"));
    }
}

TEST(PropertyValues, holdPointsAndColours)
{
    PropertyContainer properties;
    setPointProperty(&properties, {345.678f, -2, 9}, "place");
    EXPECT_EQ(properties.get("place_x"), "345.68");
    EXPECT_EQ(getPointProperty(&properties, "place"), (ofPoint{345.68f, -2, 0}));
    EXPECT_EQ(getPointProperty(&properties, "other"), ofPoint());
    properties.set("tint", "80FFFFFF");
    properties.set("typo", "8OFFFFFF");
    EXPECT_EQ(getColorProperty(&properties, "tint"), 0x80FFFFFF);
    EXPECT_EQ(getColorProperty(&properties, "typo"), 0xFFFF0000);
    EXPECT_EQ(getColorProperty(&properties, "none"), 0xFFFF0000);
}

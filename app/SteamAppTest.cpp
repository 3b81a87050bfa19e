#include "app/RegisterTypes.h"
#include "app/WinQVApp32.h"
#include "core/Config.h"
#include "core/KeyCode.h"
#include "core/TestFolder.h"
#include "framework/ScreenMetrics.h"
#include "media/sound/SoundFactory.h"

#include <cstdlib>
#include <gtest/gtest.h>

namespace
{
struct SteamAppTest : testing::Test
{
    struct Ear : SoundFactory
    {
        std::unique_ptr<BaseSound> createSound() override { return nullptr; }
        void update() override {}
        void pauseAll(bool on) override { isPaused = on; }
        bool isPaused = false;
    };

    void SetUp() override
    {
        setenv("HOME", home.path().c_str(), 1);
        unsetenv("XDG_DATA_HOME");
        registerTypes();
        ASSERT_TRUE(app.prepare(GAME_DATA, {1366, 768}));
    }
    void TearDown() override { app.exit(); }    // what still has to be saved is written through its device

    void lookElsewhere()
    {
        app.focusChanged(false);
        app.focusChanged(true);
    }
    bool isWindowed() { return config().getBool("Windowed"); }

    TestFolder home;
    Ear ear;
    WinQVApp32 app;
};
}

TEST_F(SteamAppTest, isSilentOnlyWhileThePlayerIsElsewhere)
{
    app.focusChanged(false);
    EXPECT_TRUE(ear.isPaused);
    app.focusChanged(true);
    EXPECT_FALSE(ear.isPaused);
}

TEST_F(SteamAppTest, fillsTheScreenAtAltAndEnterTogether)
{
    const bool before = isWindowed();
    app.keyPressed(Key::Enter);
    app.keyReleased(Key::Enter);
    EXPECT_EQ(isWindowed(), before);

    app.keyPressed(Key::LeftAlt);
    app.keyPressed(Key::Enter);
    EXPECT_NE(isWindowed(), before);
    app.keyReleased(Key::Enter);
    app.keyPressed(Key::Enter);
    EXPECT_EQ(isWindowed(), before);

    lookElsewhere();    // Alt+Tab: nobody tells when Alt comes up
    app.keyPressed(Key::Enter);
    EXPECT_EQ(isWindowed(), before);
}

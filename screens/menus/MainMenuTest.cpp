/*
 * Runs the main menu from the real layouts and settings and checks its gallery, the events of its
 * buttons, the link to an update and the music. The fixture registers the screen types, loads
 * everything and opens the menu last, so each test begins on a screen that has already run two
 * frames. Tests then click buttons or change screens and look at what was heard, opened or played.
 */
#include "core/TestEar.h"
#include "game/profiles/ProfileList.h"
#include "media/sound/MusicManager.h"
#include "playfield/PlayfieldFixture.h"
#include "screens/RegisterScreens.h"
#include "screens/menus/GalleryWidget.h"
#include "ui/widgets/JButton.h"

// The first screen with the game's own settings.
class MainMenu : public PlayfieldFixture
{
protected:
    MainMenu()
    {
        registerScreenTypes();
        layouts.loadLayouts("layouts.xml");
        // The playlists have names but no tracks, which is enough to tell which one was chosen.
        device.files["silence.xml"] =
            "<Music><PlayList name='menu'/><PlayList name='main'/><PlayList name='quest'/></Music>";
        music.load("silence.xml");
        profiles.load();
        config.load();
        navigation.setLayout("MainMenu");
        frames(2);
    }
    // Members of this class are destroyed before those of the base, so the screens have to go
    // while music and profiles still exist.
    ~MainMenu() override { navigation.reset(); }

    MusicManager music;
    ProfileList profiles;
};

TEST_F(MainMenu, beginsInTheMiddleOfTheGalleryAndTurnsItsPages)
{
    auto* gallery = getCurrentLayout()->findChildOf<GalleryWidget>("gallery");
    frames(200);
    EXPECT_EQ(gallery->getItemCount(), 9);
    // Index 4 has four of the nine items on either side.
    EXPECT_EQ(gallery->getSelectedIndex(), 4);
    getCurrentLayout()->findChildOf<JButton>("next")->click();
    frames(200);
    EXPECT_EQ(gallery->getSelectedIndex(), 5);
}

TEST_F(MainMenu, tellsOfClicksThatMatterElsewhere)
{
    for (const auto& [button, event] : {std::pair("play", "collapse"), std::pair("exit", "event_application_exit")})
    {
        // The ear listens for one event at a time, so the event_play_click that "play" also sends
        // does not show up in the list.
        Ear ear({event});
        getCurrentLayout()->findChildOf<JButton>(button)->click();
        EXPECT_EQ(ear.heard, std::vector<std::string>{event});
    }
}

TEST_F(MainMenu, leadsToANewVersionOnceThereIsOne)
{
    const auto getUpdate = [this] { return getCurrentLayout()->findChildOf<JButton>("update"); };
    EXPECT_FALSE(getUpdate()->isVisible());
    const std::string page = "https://game.example/new";
    config.setString("social_net_update_url", page);
    // The address is set while the menu is open, so the test leaves and comes back to let it
    // appear with the new setting.
    navigation.setLayout("Options");
    navigation.setLayout("MainMenu");
    ASSERT_TRUE(getUpdate()->isVisible());
    getUpdate()->click();
    EXPECT_EQ(files.openedUrls, std::vector{page});
}

TEST_F(MainMenu, hasItsOwnMusicLikeEachTypeOfGame)
{
    EXPECT_EQ(music.getCurrentPlayList(), "menu");
    for (const auto& [package, playList] : {std::pair("main_game_1", "main"), std::pair("quest_1", "quest")})
    {
        flow->setCurrentGame(package);
        navigation.setLayout("Groups");
        EXPECT_EQ(music.getCurrentPlayList(), playList);
        navigation.setLayout("Options");
        EXPECT_EQ(music.getCurrentPlayList(), playList) << "goes on";
    }
}

/*
 * Plays small scenes on fake screens and with fake sounds, and steps time by hand with frame().
 * The fixture builds each scene from the same widgets plus the attributes and stages of the test.
 * It receives the commands and hears the watch time event, and writes both into "told" in the
 * order they come. The tests then compare the line on show, the widgets and the position of the
 * music with what the stage times call for.
 */
#include "progression/teasers/LayoutTeaser.h"

#include "core/TestEar.h"
#include "core/TestWait.h"
#include "media/sound/FakeSoundFactory.h"
#include "media/sound/MusicManager.h"
#include "progression/RegisterProgression.h"
#include "ui/FakeScreens.h"
#include "ui/RegisterUi.h"
#include "ui/widgets/JImage.h"
#include "ui/widgets/Label.h"

#include <gmock/gmock.h>

using testing::ElementsAre;

namespace
{
class TeaserTest : public testing::Test, public FakeScreens, public CommandHandler
{
protected:
    TeaserTest()
    {
        registerUiTypes();
        registerProgressionTypes();
        // Commands sent by a scene end up in handleCommand() below.
        getCommandHandlerRegistry()[""] = this;
        device.files["music.xml"] = R"(<Music><Track name="tale" file="tale.ogg"/><Track name="menu" file="menu.ogg"/>
            <PlayList name="menu"><Item track="menu"/></PlayList></Music>)";
        music.load("music.xml");
    }

    // The animation in "moment" moves its parent by 80 in 8 s, that is 10 a second, and doesn't
    // start by itself. Without a transition the scene is there at once; with one it fades in over
    // the frames that follow.
    void showScene(const std::string& attributes, const std::string& stages, const std::string& transition = "")
    {
        define("scene",
               "<Layout " + attributes +
                   "><Text name='teaser_text' width='100' height='20'/><Widget name='skip'/>"
                   "<BlinkFullScreen name='blink' time='0.5'/><Image name='cake' x='5' width='10' height='10'/>"
                   "<Widget name='moment' visible='0'><Widget><AnimController autoPlay='0'>"
                   "<EfxMove from_x='0' to_x='80' duration='8'/></AnimController></Widget></Widget>" +
                   stages + "</Layout>",
               "Teaser");
        if (transition.empty())
            navigation.setLayout("scene");
        else
            navigation.changeLayout("scene", transition);
        frame(0);
        scene = dynamic_cast<LayoutTeaser*>(layouts.findLayout("scene"));
    }
    bool handleCommand(const std::string& name, const std::vector<std::string>& params) override
    {
        // Only the last parameter is kept: "play" with "quest" and "softly" is noted as "play
        // softly".
        told.push_back(name + " " + (params.empty() ? "" : params.back()));
        return true;
    }
    // The point is far from the words and the cake, so the tap is left to the scene.
    void tap()
    {
        scene->touchDown({600, 300});
        scene->touchUp({600, 300});
    }
    std::string line() const { return scene->findChildOf<Label>("teaser_text")->getText(); }
    Widget& part(const std::string& name) const { return *scene->findChild(name, true); }
    bool isHeard(const std::string& file)
    {
        // The track may begin some time after it was asked for, so the manager is updated, without
        // time passing, until the file is heard.
        return waitUntil(
            [&]
            {
                music.update(0);
                return sounds.playing.contains("data/" + file);
            });
    }

    const std::string three = "<Stage text='A'/><Stage text='B' time='2'/><Stage text='C'/>";
    FakeSoundFactory sounds;
    MusicManager music;
    LayoutTeaser* scene = nullptr;
    std::vector<std::string> told;
    Ear ear{{"event_teaser_watch_time"},
            [this](const Event& event)
            {
                // The event carries a pointer to the time, which is read here during the call and
                // cut to whole milliseconds.
                const int ms = static_cast<int>(*event.data.as<double>());
                told.push_back(event.sender.as<Layout>()->layoutId + " " + std::to_string(ms));
            }};
};
}

TEST_F(TeaserTest, stagesFollowEachOtherAndTheLastOneLeadsOn)
{
    showScene("stage_time='4'",
              R"(<Stage text="A"><Action name="hide" item="cake"/><Action name="show" item="moment"/></Stage>
        <Stage text="B" time="2"><Action name="hide" item="moment"/><Action name="dance" item="cake"/><Action/></Stage>
        <Stage><Action name="show" item="cake"/><Action name="command"/>
               <Action name="command" cmd="play" param="quest"><Param value="softly"/></Action></Stage>)");
    EXPECT_EQ(line(), "A");
    EXPECT_TRUE(part("blink").isVisible());
    EXPECT_FALSE(part("cake").isVisible());
    Widget& mover = *part("moment").getChildren()[0];
    frame(3900);
    EXPECT_FALSE(part("blink").isVisible());
    // 3.9 s at 10 a second.
    EXPECT_NEAR(mover.getPosition().x, 39, 1);
    EXPECT_EQ(line(), "A");

    // The clock is at 4100, past the 4 s of the first stage.
    frame(200);
    EXPECT_EQ(line(), "B");
    EXPECT_TRUE(part("blink").isVisible());
    EXPECT_EQ(mover.getPosition().x, 80);    // what was under way is at its end
    EXPECT_FALSE(part("moment").isVisible());
    // The second stage began at 4100 and ends at 6100. The clock is now at 6000, so its successor
    // hasn't sent anything yet; the next 200 ms take it over the end.
    frame(1900);
    EXPECT_THAT(told, ElementsAre());

    frame(200);
    // The last stage has no text, so the line stays.
    EXPECT_EQ(line(), "B");
    EXPECT_TRUE(part("cake").isVisible());
    // The action without a "cmd" has left no trace.
    EXPECT_THAT(told, ElementsAre("play softly"));
    frames(3, 5000);
    tap();    // there is nothing left
    show("next");
    // The sum of all frames: 3900 + 200 + 1900 + 200 + 3 * 5000.
    EXPECT_THAT(told, ElementsAre("play softly", "scene 21200"));
}

TEST_F(TeaserTest, aTapGoesOnUnlessTheSceneForbidsIt)
{
    for (const bool isAllowed : {true, false})
    {
        showScene(isAllowed ? "stage_time='9'" : "stage_time='9' skip='0'", three);
        EXPECT_EQ(part("skip").isVisible(), isAllowed);
        tap();
        EXPECT_EQ(line(), isAllowed ? "B" : "A");
        scene->onBack();    // always
        // Back works in both scenes, and each is one stage behind or ahead according to whether
        // the tap counted.
        EXPECT_EQ(line(), isAllowed ? "C" : "B");
        // The second turn defines another scene under the same name, so the layout and its parsed
        // file have to go first.
        layouts.releaseAllExcept(nullptr);
        navigation.reset();
        clearXmlDocumentCache();
    }
}

TEST_F(TeaserTest, keepsTimeWithItsOwnMusic)
{
    music.setPlayList("menu");
    ASSERT_TRUE(isHeard("menu.ogg"));
    // Far beyond the end of every stage: a scene that took its time from this music would run
    // through all its lines at once.
    music.setPosition(60000);

    show("menu");
    showScene("music='tale' stage_time='5'", three, "crossfade");
    // Enough frames for the crossfade to end, since the scene starts its music only when it has
    // fully appeared.
    frames(60);
    EXPECT_EQ(line(), "A");    // whatever played before
    ASSERT_TRUE(isHeard("tale.ogg"));
    music.setPosition(4900);
    // By elapsed time the first stage would be over, but the music still stands at 4900 and the
    // stage ends at 5000.
    frame(1000);
    EXPECT_EQ(line(), "A");
    tap();
    // The tap has only moved the music; the stage changes in this frame.
    frame();
    EXPECT_EQ(line(), "B");
    EXPECT_GE(music.getPosition(), 5000);

    // The player looks elsewhere for a while.
    music.setPosition(6000);
    scene->onPause();
    EXPECT_FALSE(music.isPlaying());
    // Five seconds would carry the clock past the end of the stage at about 7000 if the pause
    // didn't hold it.
    frames(5, 1000);
    EXPECT_EQ(line(), "B");
    scene->onResume();
    // The second pause has to keep the 6000 of the first, although the track isn't heard yet.
    scene->onPause();    // before the music is there again
    scene->onResume();
    ASSERT_TRUE(isHeard("tale.ogg"));
    EXPECT_EQ(music.getPosition(), 6000);
    // The second stage lasts 2 s from about 5000, so this is just past its end.
    music.setPosition(7100);
    frame();
    EXPECT_EQ(line(), "C");
    show("next");
    EXPECT_FALSE(music.isPlaying());
    EXPECT_TRUE(isHeard("menu.ogg")) << "where the next screen has no music of its own";

    navigation.setLayout("scene");
    define("sequel", "<Layout music='menu'/>", "Teaser");
    navigation.changeLayout("sequel", "crossfade");
    frames(60);
    EXPECT_EQ(music.getCurrentPlayList(), "") << "a scene that follows keeps its own music";
}

TEST_F(TeaserTest, waitsForWhoeverLooksElsewhereBeforeItAppears)
{
    show("menu");
    ScreenHost::onPause();
    showScene("stage_time='5'", three, "crossfade");
    // Twice the length of the first stage goes by during the pause, without effect.
    frames(10, 1000);
    EXPECT_EQ(line(), "A");
    ScreenHost::onResume();
    // Exactly the 5 s of the first stage, and the end itself already counts as over. The second
    // stage lasts 2 s, so it is still on.
    frames(5, 1000);
    EXPECT_EQ(line(), "B");
}

TEST_F(TeaserTest, picturesMoveUntilTheyAreToldToStop)
{
    // Only two of these actions start a motion: the first, which gets the name "cake1" for want of
    // an id, and "turn". The second rotation has no speed and the scaling no "amp"; the last two
    // have no picture to move.
    showScene("", R"(<Stage time="1"><Action name="move_speed" item="cake" speed_x="10"/>
               <Action name="rotate_speed" item="cake" speed="90" id="turn"/>
               <Action name="rotate_speed" item="cake"/><Action name="scale_sin" item="cake" speed="1"/>
               <Action name="move_speed" item="moment" speed_x="10"/><Action name="move_speed" item="nobody"/></Stage>
        <Stage time="9"><Action name="stop" id="turn"/></Stage>
        <Stage time="9"><Action name="stop" id="cake1"/></Stage>)");
    frame(500);
    frame(500);
    // From 5 with 10 a second, and 90 degrees in the same second. The motions are updated before
    // the stage changes, so "turn" gets its full second.
    EXPECT_NEAR(part("cake").getPosition().x, 15, 0.01f);
    EXPECT_NEAR(part("cake").transform.getRotation(), 90, 0.01f);
    EXPECT_EQ(part("moment").getPosition().x, 0);    // no picture
    frame(1000);
    EXPECT_NEAR(part("cake").getPosition().x, 25, 0.01f);
    // "turn" was stopped by the second stage, while the move went on to 25.
    EXPECT_NEAR(part("cake").transform.getRotation(), 90, 0.01f);
    // There is no music here, so the tap starts the last stage at once, and that stops "cake1".
    tap();
    frame(1000);
    EXPECT_NEAR(part("cake").getPosition().x, 25, 0.01f);

    navigation.setLayout("");
    navigation.setLayout("scene");
    EXPECT_EQ(part("cake").getPosition().x, 5);    // as before the first time
}

TEST_F(TeaserTest, aSceneWithoutStagesOnlyShows)
{
    // With no stage to come, neither time nor a tap has anything to start.
    showScene("", "");
    frame(1000);
    tap();
    EXPECT_TRUE(part("cake").isVisible());
}

/*
 * Tests local reminders and remote news against a simulated device, clock and message box. The
 * fixture writes a tiny game with a single reaction, its texts and a notification file, so that
 * the wording of a reminder is fully determined. The tests then move the clock or feed in
 * messages, and look at what reached the device, the box, the commands and the config.
 */
#include "core/EventDispatcher.h"
#include "online/OnlineFixture.h"
#include "online/notifications/LocalNotificationManager.h"
#include "online/notifications/RemoteNotificationManager.h"
#include "ui/TestBox.h"
#include "ui/text/Localization.h"

#include <cstdlib>
#include <ctime>
#include <gmock/gmock.h>

namespace
{
class Notifications : public testing::Test, public WithTestBox<OnlineFixture>
{
protected:
    Notifications()
    {
        // Reminders are moved by local time, so the expected delays hold only in a fixed zone.
        setenv("TZ", "UTC", 1);
        tzset();
        device.folders.insert("texts/EN");
        device.files["texts/EN/interface.xml"] =
            R"(<Localization><String name="NOTIFY_TRY_1">{1} + {2} = {res}?</String>
            <String name="CONFIRM_NOTIFY_TRY_1">Try</String><String name="Fire">Fi|re</String></Localization>)";
        device.files["texts/subst.xml"] = "<Substitutions/>";
        // The texts member is built before this body writes the files, so the language is set once
        // they are there.
        texts.setLanguage("EN");
        writeEpisode("a", "<Start><Element>Fire</Element><Element>Water</Element></Start>",
                     "<Element group=\"g\">Fire</Element><Element group=\"g\">Water</Element>"
                     "<Element group=\"g\">Steam</Element>",
                     "Fire,Water,Steam\n");
        write("quorvane.xml", R"(<Game><Package name="a" file="a.xml" unlocked="1"/></Game>)");
        // The interval of -1 is no whole number and must be skipped, or there would be a third
        // reminder below.
        write("notifications.xml", R"(<Notifications><Interval value="3600"/><Interval value="-1"/>
            <Episode name="0"><Notification text="NOTIFY_TRY" action="CONFIRM_NOTIFY_TRY"/></Episode></Notifications>)");
    }

    Localization texts{"texts", "EN"};
};
}

TEST_F(Notifications, remindAPlayerWhoIsAwayButNeverAtNight)
{
    start().setCurrentGame("a");
    LocalNotificationManager reminders([] { return true; });
    reminders.loadConfig("data/data/notifications.xml");

    constexpr int64_t midnight = 1'700'006'400;
    // Minute of the day, and the delay expected for the interval of one hour. 21:30 leads to 22:30
    // and so to the next noon, 14.5 hours away; 8:00 leads to 9:00 and waits until noon; 11:00 and
    // 15:00 keep their hour.
    const std::map<int, int> delays = {
        {21 * 60 + 30, 14 * 3600 + 1800}, {8 * 60, 4 * 3600}, {11 * 60, 3600}, {15 * 60, 3600}};
    for (const auto& [minute, delay] : delays)
    {
        now = midnight + minute * 60;
        reminders.onResume();
        reminders.onPause();
        reminders.onPause();    // still the same absence
        // One for the interval, scheduled first, and one at a random time for the open episode,
        // whose delay can't be tested exactly.
        ASSERT_EQ(device.reminders.size(), 2u) << minute;
        EXPECT_EQ(device.reminders[0].delaySeconds, delay) << minute;
        EXPECT_EQ(device.reminders[0].message, "Fire + Water = Steam?");
        EXPECT_EQ(device.reminders[0].confirm, "Try");
    }

    config.setBool("options_notifications", false);
    reminders.onResume();
    reminders.onPause();
    EXPECT_TRUE(device.reminders.empty());
}

TEST_F(Notifications, tellEachPieceOfNewsOnce)
{
    config.setString("processed_remote_notifications", "3,7");
    RemoteNotificationManager news;
    const std::string look = R"("params":{"m":"A planet!","b":"Look","a":"layout","p":["Planet","crossfade"]}}})";
    news.receive(R"({"quorv":{"id":"n","number":7,)" + look);
    news.receive(R"({"quorv":{"id":"news","n":"8","p":{}}})");    // nothing to tell, and nothing to wait for
    news.receive(R"({"quorv":{"id":"news","n":"9",)" + look);
    news.receive(R"({"quorv":{"id":"unheard of","n":"10"}})");
    // The first event skips 7 and finishes 8, the second shows 9, and the third finds its box
    // still open.
    for (int i = 0; i < 3; ++i)
        sendEvent("event_layout_did_change");
    EXPECT_THAT(messages, testing::ElementsAre("A planet!"));
    // The unknown kind was never queued, so 10 isn't recorded.
    EXPECT_EQ(config.getString("processed_remote_notifications"), "3,7,8,9");
}

TEST_F(Notifications, leadOnlyWhereButtonsDo)
{
    for (const char* action : {"layout", "debug_open_all"})
    {
        RemoteNotificationNews news;
        news.onLaunched("launched", R"({"m":"A","b":"B","a":")" + std::string(action) + R"(","p":["Planet"]})");
        box.answer(JMessageBox::LeftButton);
        // The refused command also ends the news, so that it can't hold up the next.
        EXPECT_TRUE(news.done);
    }
    ASSERT_EQ(commands.size(), 1u);
    EXPECT_EQ(commands[0].first, "layout");
    EXPECT_THAT(commands[0].second, testing::ElementsAre("Planet"));
}

TEST_F(Notifications, areSwitchedOffByAllButNo)
{
    device.push = true;
    RemoteNotificationManager news;
    EXPECT_EQ(news.getState(), RemoteNotificationManager::On);
    // No comes first, while push is still on from the start; closing the box without an answer
    // then switches it off.
    for (const auto& [answer, isOn] : {std::pair(JMessageBox::RightButton, true), {JMessageBox::Closed, false}})
    {
        news.confirmSwitch(false, "");
        box.answer(answer);
        EXPECT_EQ(device.push, isOn);
    }
}

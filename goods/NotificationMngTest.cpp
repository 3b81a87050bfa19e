/*
 * Tests the log of news through the fixture's manager and the fake device's files. One test covers
 * the limit on unshown news, one the limit on old hints, and the last one saving, reading back and
 * changing the player. Saves go through SaveQueue, so a test calls finish() before it looks at a
 * file.
 */
#include "core/LocalizedText.h"
#include "goods/GoodsFixture.h"

#include <gmock/gmock.h>

class NotificationLog : public testing::Test, public GoodsFixture
{
protected:
    void add(const std::string& message)
    {
        notifications->addNotification(std::make_unique<NotificationInfo>(message, ""));
    }

    // Joins the messages still to be shown, oldest first, so one string checks both choice and
    // order.
    std::string unshown() const
    {
        std::string messages;
        for (const auto& info : notifications->getNotifications())
            messages += info->shown ? "" : info->message;
        return messages;
    }
};

TEST_F(NotificationLog, onlyTheLatestThreeAreStillToBeShown)
{
    for (const char* message : {"a", "b", "c", "d", "e"})
        add(message);
    EXPECT_EQ(unshown(), "cde");
    EXPECT_EQ(notifications->newInLogCount, 5);

    // Index 3 is d. With it shown, c and e are left, and f makes three again, so c keeps its
    // place.
    notifications->markShown(notifications->getNotifications()[3].get());
    add("f");
    EXPECT_EQ(unshown(), "cef");
    EXPECT_EQ(notifications->getFirstUnshown()->message, "c");
}

TEST_F(NotificationLog, yearsOfHintsThatComeBackStayAFileThatCanBeRead)
{
    notifications->addNotification(std::make_unique<NotificationInfo>("ACH_FIRST_FIND", ""));
    // Of the 2000 hints 100 stay, so the file holds 101 pieces of news. The counter still includes
    // those removed, hence 2001 below.
    for (int hint = 1; hint <= 2000; ++hint)
        notifications->addNotification(std::make_unique<NotificationInfo>("HINT_RECHARGED", std::to_string(hint)));
    SaveQueue::instance().finish();
    EXPECT_LT(device.files["save/notifications_save.xml"].size(), 50'000u);
    notifications->reload();
    EXPECT_EQ(notifications->getNotifications().front()->message, "ACH_FIRST_FIND") << "all else stays";
    EXPECT_EQ(notifications->getNotifications().back()->icon, "2000");
    EXPECT_EQ(notifications->newInLogCount, 2001);
}

TEST_F(NotificationLog, readsBackAsItWasAndIsEachPlayersOwn)
{
    // The dictionary must be there before the news is created, because the constructor looks up
    // the key for the parameter.
    device.files["data/data/layouts_dictionary.xml"] = "<Layouts><Awards>Achievements</Awards></Layouts>";
    const struct : TextSource
    {
        std::string getString(const std::string& key, bool) const override
        {
            // The added exclamation mark shows which texts were looked up. "WON" is a format with
            // two gaps, where %% comes out as a single percent sign.
            return key == "WON" ? "%s won 100%% of %s" : key + "!";
        }
    } texts;
    notifications->addNotification(std::make_unique<NotificationInfo3>("WON", "Ada", "it", "cup.png"));
    notifications->addNotification(std::make_unique<NotificationInfo>("100% %s", "", "layout", "Achievements"));
    notifications->addNotification(std::make_unique<NotificationInfo>("News", "", "", "no command"));

    // Moving the clock before the reload proves that the time comes from the file and not from the
    // moment of reading.
    now += 1000;
    notifications->reload();
    SaveQueue::instance().finish();
    EXPECT_THAT(device.files["save/notifications_save.xml"], testing::HasSubstr("<ClickParam>Awards</ClickParam>"));

    const auto& infos = notifications->getNotifications();
    ASSERT_EQ(infos.size(), 3u);
    EXPECT_EQ(notifications->newInLogCount, 3);
    EXPECT_EQ(infos[0]->getText(), "Ada! won 100% of it!");
    EXPECT_EQ(infos[0]->getTime(), now - 1000);
    EXPECT_EQ(infos[0]->icon, "cup.png");
    // This news has no values, so its percent signs are left alone, unlike those of the first.
    EXPECT_EQ(infos[1]->getText(), "100% %s!");
    EXPECT_EQ(infos[1]->clickCommand + " " + infos[1]->clickParam, "layout Achievements");
    // A parameter without a command is not saved, so it is empty after the reload.
    EXPECT_EQ(infos[2]->clickParam, "");

    // The folder has changed, but the log still has the path from its last load, so this news goes
    // to the player before and no file appears for the new one. Only the reload turns to the new
    // folder, where it finds nothing and starts from zero.
    saveFolder = "save/bob";
    add("for the player before");
    SaveQueue::instance().finish();
    EXPECT_FALSE(device.fileExists("save/bob/notifications_save.xml"));
    IReload::reloadAll();
    EXPECT_TRUE(notifications->getNotifications().empty());
    EXPECT_EQ(notifications->newInLogCount, 0);
}

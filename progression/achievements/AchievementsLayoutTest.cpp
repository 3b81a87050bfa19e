/*
 * Runs the achievements layout on a test screen with a real AchievementsMng and clicks its buttons
 * as a player would. The fixture starts with one achievement done and another open, and the tests
 * read pictures and texts back from the widgets. They cover the list and its reset, the details
 * box and the choice of a network for sharing.
 */
#include "progression/achievements/AchievementsLayout.h"
#include "core/Services.h"
#include "game/state/GameFlow.h"
#include "online/RegisterOnline.h"
#include "progression/RegisterProgression.h"
#include "progression/achievements/AchievementsMng.h"
#include "ui/TestBox.h"
#include "ui/TestScreen.h"
#include "ui/widgets/Label.h"

#include <algorithm>

class AchievementsScreen : public WithTestBox<TestScreen>
{
protected:
    // The order matters: the types must be registered before the layout is built, and the
    // achievement completed before it appears, because fillList() reads the state at that moment.
    AchievementsScreen()
    {
        registerProgressionTypes();
        layouts.addLayout("LayoutAchievements", "Achievements", "achievements/achievements.xml");
        achievements.completeAchievement(0, done);
        navigation.changeLayout("Achievements", "");
        frames(5);
    }

    // Goes straight to ScreenHost, so that the details box reaches dialogs, where
    // aCardTellsMoreInABox looks for it.
    JMessageBox* fillMessageBox(JMessageBox* box, DialogDelegate* delegate, DialogTag tag, const std::string& message,
                                const std::string& first, const std::string& second) override
    {
        return ScreenHost::fillMessageBox(box, delegate, tag, message, first, second);
    }

    Widget* see(const std::string& name) { return getCurrentLayout()->findChild(name, true); }
    std::string getPicture(const std::string& id) { return see("a" + id)->findChildOf<JImage>("icon")->imagePath; }
    std::string getProgress() { return getCurrentLayout()->findChildOf<Label>("achi_percent")->getText(); }

    const std::string done = "605732", open = "605842";
    AchievementsMng achievements;
};

TEST_F(AchievementsScreen, showsMedalsAndLocksUntilAllAreGivenBack)
{
    const std::string lock = "achievements/lock_achievement.png";
    EXPECT_EQ(getPicture(done), "achievements/first_breeze.png");
    EXPECT_EQ(getPicture(open), lock);
    // The "go_to_" achievements have no button on this screen, and fillList() leaves those without
    // one out of its count.
    const auto isMedal = [](const auto& achievement) { return !achievement.first.starts_with("go_to_"); };
    const std::string all = std::to_string(std::ranges::count_if(achievements.getAchievements(), isMedal));
    EXPECT_EQ(getProgress(), "1 of " + all);

    dynamic_cast<JButton*>(see("reset"))->click();
    ASSERT_EQ(messages, std::vector<std::string>{"RESET_ACHIEVEMENTS"});
    // The right button comes first and must change nothing: the second pass checks the medal again
    // before the left button confirms the reset.
    for (const int button : {JMessageBox::RightButton, JMessageBox::LeftButton})
    {
        EXPECT_EQ(getPicture(done), "achievements/first_breeze.png");
        box.answer(button);
    }
    EXPECT_EQ(getPicture(done), lock);
    EXPECT_EQ(getProgress(), "0 of " + all);
    EXPECT_FALSE(see("reset")->isVisible());
}

TEST_F(AchievementsScreen, aCardTellsMoreInABox)
{
    dynamic_cast<JButton*>(see("a" + open))->click();
    frames(5);
    Dialog* box = dialogs.getCurrentDialog();
    ASSERT_TRUE(box);
    // The open achievement shows its own picture here, although the list shows a lock.
    EXPECT_EQ(box->findChildOf<JImage>("icon")->imagePath, "achievements/every_reaction.png");
    EXPECT_EQ(box->findChildOf<Label>("caption")->getText(), achievements.getAchievement(open)->name);
    box->findChildOf<JButton>("middle")->click();
    // Gives the box time to close before the manager is expected to be idle.
    frames(60);
    EXPECT_TRUE(dialogs.isIdle());
}

TEST_F(AchievementsScreen, aMedalIsShownWhereThePlayerSwitchesItOn)
{
    registerOnlineTypes();
    setServices("facebook_address https://a\nfacebook_login_address https://b\nfacebook_secret c");
    dynamic_cast<JButton*>(see("a" + done))->click();
    frames(5);
    Dialog* const box = dialogs.getCurrentDialog();
    ASSERT_TRUE(box);
    auto* const facebook = dynamic_cast<JButton*>(box->findChild("sharing", true)->getChildren()[0]);
    const auto* const agree = box->findChildOf<JButton>("left");
    const auto getPicture = [&] { return facebook->JImage::getImage(); };

    // The picture before the first click serves as the measure for "off".
    const ScalingImage* const off = getPicture();
    // Each pass checks first and clicks afterwards, so the states seen are off, on after one click
    // and off again after two.
    for (const bool isOn : {false, true, false})
    {
        EXPECT_EQ(getPicture() != off, isOn);
        EXPECT_EQ(agree->enabled, isOn) << "nobody agrees to nothing";
        facebook->click();
        frames(1);
    }
    setServices("");
}

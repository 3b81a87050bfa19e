/*
 * Drives the rating box through simulated clicks and checks where each answer leads. The fixture
 * is screen and command handler in one: it opens the box, presses buttons of whichever dialog is
 * current, and collects the names of the commands. Pages that were opened are read from the fake
 * files instead.
 */
#include "product/MessageBoxRateNew.h"

#include "ui/TestScreen.h"

#include <gmock/gmock.h>

using testing::ElementsAre;
using testing::IsEmpty;
using testing::StartsWith;

// The box over an empty screen. What it asks of the application is remembered.
class RatingBox : public TestScreen, public CommandHandler
{
protected:
    RatingBox()
    {
        setServices("support_url https://example.com/help");
        // Registered before the box opens, so that no command of it is missed.
        getCommandHandlerRegistry()[""] = this;
        show("Game");
        fillMessageBox(&box, nullptr, 0, "", "", "");
        frames(20);
    }
    JMessageBox* fillMessageBox(JMessageBox* asked, DialogDelegate* delegate, DialogTag tag, const std::string& message,
                                const std::string& first, const std::string& second) override
    {
        // The qualified name runs ScreenHost's version, whatever TestScreen may have put in its
        // place.
        return ScreenHost::fillMessageBox(asked, delegate, tag, message, first, second);
    }
    bool handleCommand(const std::string& name, const std::vector<std::string>&) override
    {
        commands.push_back(name);
        return true;
    }
    void press(const char* button)
    {
        Dialog* const shown = dialogs.getCurrentDialog();
        // A failed ASSERT leaves only press(); the test itself goes on.
        ASSERT_TRUE(shown);
        const Widget* const target = shown->findChild(button, true);
        ASSERT_TRUE(target) << button;
        // The centre is in the widget's own coordinates and has to be carried over to those of the
        // screen, where the click lands.
        FakeScreens::click(target->getGlobalTransform().transformPoint(target->getBounds().getCenter()));
        frames(50);    // one box goes, the other comes
    }
    bool sees(const char* part, const char* inside = "")
    {
        // The parts of a star have the same names in each star, so the search must start inside
        // the one meant.
        Widget* const whole = *inside ? box.findChild(inside, true) : &box;
        return whole->findChild(part, true)->isVisible();
    }

    std::vector<std::string> commands;
    MessageBoxRateNew box;
};

TEST_F(RatingBox, showsTheStarsGivenAndWaitsForThem)
{
    EXPECT_TRUE(sees("gray"));
    press("rate");
    EXPECT_EQ(dialogs.getCurrentDialog(), &box);
    press("star4");
    // The later click replaces the earlier one: 4 becomes 2, so the third star is empty again.
    press("star2");
    for (const auto& [star, full] : {std::pair{"star1", true}, {"star2", true}, {"star3", false}, {"star5", false}})
    {
        EXPECT_EQ(sees("star_full", star), full) << star;
        EXPECT_EQ(sees("star_empty", star), !full) << star;
    }
    EXPECT_FALSE(sees("gray"));
    press("close");
    EXPECT_TRUE(dialogs.isIdle());
    // Neither the early press of "rate" nor closing with two stars may ask for a review.
    EXPECT_THAT(commands, IsEmpty());
}

TEST_F(RatingBox, leadsThoseWhoLikeTheGameToTheReviews)
{
    press("star4");
    press("rate");
    EXPECT_TRUE(dialogs.isIdle());
    EXPECT_THAT(commands, ElementsAre("rate_game"));
}

TEST_F(RatingBox, asksTheOthersWhatIsWrongAndLeadsThemToHelpOnce)
{
    // Three stars are the highest rating that still leads to the question.
    press("star3");
    press("rate");
    press("complain");
    EXPECT_TRUE(dialogs.isIdle());
    EXPECT_THAT(files.openedUrls, ElementsAre(StartsWith("https://example.com/help?")));

    fillMessageBox(&box, nullptr, 0, "", "", "");
    frames(20);
    press("star1");
    press("rate");
    press("close");
    EXPECT_TRUE(dialogs.isIdle());
    // The list still holds the page opened in the first half, so a size of 1 means that closing
    // added none.
    EXPECT_EQ(files.openedUrls.size(), 1) << "they would rather not say";
    EXPECT_THAT(commands, IsEmpty());
}

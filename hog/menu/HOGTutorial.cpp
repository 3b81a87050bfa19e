/*
 * Runs two tutorials in the menu of the hidden games. The first waits for a timer and then points
 * at the locked game, unless the player asks for it sooner; the second waits for a dialog to close
 * and then puts a button to the main game in place of the way back. Both are saved as complete as
 * soon as they act, and stop() undoes what they changed on the screen.
 */
#include "hog/menu/HOGTutorial.h"

#include "core/Application.h"
#include "core/SchedulerTime.h"
#include "hog/model/HOGGameMng.h"
#include "progression/tutorials/TurorialMng.h"
#include "ui/ChangeWidgetController.h"
#include "ui/Layout.h"
#include "ui/Screens.h"
#include "ui/WidgetTree.h"

static Widget* findInMenu(const std::string& path)
{
    Layout* menu = getCurrentLayout();
    return menu ? findWidgetByPath(splitWidgetPath(path), menu) : nullptr;
}

static void complete(ATutorial& tutorial)
{
    tutorial.complete = true;
    getTutorials()->save();
}

HOGTutorial01::HOGTutorial01() : ATutorial("tut_hog_1", "HOGMenu") {}

void HOGTutorial01::start()
{
    EventDispatcher::instance().subscribe("e_buy_hog_game", this);
    getScheduler()->schedule(this, 1, 1);
}

void HOGTutorial01::stop()
{
    // A timer left running would bring up the arrow after the player has gone.
    getScheduler()->cancel(this);
    popup.removeArrows();
    EventDispatcher::instance().unsubscribeAll(this);
}

void HOGTutorial01::onTimer(double)
{
    show();
}

void HOGTutorial01::show()
{
    // The member "complete" hides the function of that name, so the function needs the leading
    // colons.
    if (!complete)
        ::complete(*this);
    const Widget* const game = findInMenu("root/*/scrollview/*/hog_game_1");
    if (game && getHOGGames()->isFirstGameUnseen())
        popup.showArrowAtWidget(game->getName() + "_popup", "HOG_TUT_01", TutorialDirection::Left, game, {0, 85, 0});
}

// Whoever asks before the arrow has come needs none.
bool HOGTutorial01::onEvent(const Event&)
{
    getScheduler()->cancel(this);
    if (!complete)
        ::complete(*this);
    popup.removeArrows();
    return false;
}

HOGTutorial02::HOGTutorial02() : ATutorial("tut_hog_2", "HOGMenu") {}

void HOGTutorial02::start()
{
    EventDispatcher::instance().subscribe("e_dialog_hide", this);
}

void HOGTutorial02::stop()
{
    restoreBack();
    popup.removeArrows();
    EventDispatcher::instance().unsubscribeAll(this);
}

bool HOGTutorial02::onEvent(const Event&)
{
    if (!complete)
        show();
    return false;
}

void HOGTutorial02::show()
{
    ::complete(*this);
    // The replacement is looked up first, so that the way back is hidden only if something takes
    // its place.
    replacement = dynamic_cast<JButton*>(findInMenu("root/toolbar/*/tut_hog_back_to_game"));
    if (!replacement)
        return;
    back = findInMenu("root/toolbar/*/back_main");
    if (back)
        back->setVisible(false);
    replacement->setVisible(true);
    replacement->delegate = this;
    popup.showArrowAtWidget(replacement->getName() + "_popup", "HOG_TUT_02", TutorialDirection::Left,
                            replacement.get());
}

void HOGTutorial02::restoreBack()
{
    // Both pointers are empty if show() never got this far, and a second call, as from stop()
    // after a click, changes nothing more.
    if (back)
        back->setVisible(true);
    if (!replacement)
        return;
    replacement->setVisible(false);
    replacement->delegate = nullptr;
}

void HOGTutorial02::buttonClicked(JButton*)
{
    restoreBack();
    getNavigation()->history = {"MainMenu", "PlayMenu", "MainGameMenu"};
    Application::instance()->handleCommand("play_episode", {"main_game"});
}

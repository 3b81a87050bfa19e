/*
 * Keeps the gauge, the count of reactions, the wait text, the button and the flash animations in
 * step with the light. update() polls the displayed level and the waiting time, while
 * "pentagram_power_changed" refreshes the button, the flash and whether the wait is shown. The
 * gauge follows lightDisplay but showPower() reads the power itself, so the two may differ while
 * the gauge is moving.
 */
#include "playfield/statusbar/StatusBarPentagram.h"

#include "core/Config.h"
#include "core/FormatTime.h"
#include "core/LocalizedText.h"
#include "core/Strings.h"
#include "game/state/GameFlow.h"
#include "ui/animation/AnimationController.h"
#include "ui/widgets/JButton.h"
#include "ui/widgets/Label.h"
#include "ui/widgets/ProgressBarWidget.h"

#include <algorithm>
#include <cmath>

static const char* const lightTypeKey = "initgame_params_light_type";

static double getLightLevel()
{
    return gameFlow()->lightDisplay.getPercent();
}

void StatusBarPentagram::willAppear()
{
    hearWhileShown({"pentagram_power_changed"});
    Widget::willAppear();
    progress = findChildOf<ProgressBarWidget>("pentagram_progress");
    moreLabel = findChildOf<Label>("pentagram_more");
    statLabel = findChildOf<Label>("pentagram_stat");
    button = findChildOf<JButton>("pentagram_btn");
    flashOn = findChildOf<AnimationController>("flash_on");
    flashOff = findChildOf<AnimationController>("flash_off");

    // showWait() prints only positive waits that differ from this, so 0 makes sure that the first
    // one is written.
    shownWait = 0;
    shownLevel = getLightLevel();
    showLevel();
    showPower();
}

void StatusBarPentagram::update(double elapsedMs)
{
    Widget::update(elapsedMs);
    // An exact comparison will do, since shownLevel is a plain copy of an earlier reading.
    if (const double level = getLightLevel(); level != shownLevel)
    {
        shownLevel = level;
        showLevel();
    }
    showWait();
}

bool StatusBarPentagram::onEvent(const Event& event)
{
    if (event.name == "pentagram_power_changed")
        showPower();
    return false;
}

void StatusBarPentagram::showLevel()
{
    if (!progress)
        return;
    const float share = shownLevel * 0.01f;
    if (statLabel)
    {
        // A cost of 0 counts as 1, because both divisions below need a divisor.
        const int most = getLightMaxPower(), cost = std::max(getLightCost(), 1u);
        const float reactions = most * share / cost;
        const float almostOne = 0.95f;    // the gauge is on its way to a whole number
        // With 100 for full light and a cost of 10, a level of 29 gives 2.9 and shows 2, while
        // 29.6 gives 2.96 and shows 3. This also catches a float result that falls a hair short of
        // a whole number.
        const int whole = static_cast<int>(reactions) + (reactions - std::trunc(reactions) > almostOne);
        statLabel->setText(false, intToString(whole) + "/" + intToString(most / cost));
    }
    progress->setValue(share);
}

void StatusBarPentagram::showPower()
{
    const int power = getLightPowerPercent();
    if (button)
        button->setState(config().getString(lightTypeKey));
    showFlash(power <= 5);
    if (moreLabel)
        showMore(static_cast<int>(getLightMaxPower()) > power);
}

void StatusBarPentagram::showMore(bool visible)
{
    moreLabel->setVisible(visible);
    moreLabel->getParent()->markLayoutDirty();    // the gauge closes up, or makes room
}

void StatusBarPentagram::showFlash(bool isLow)
{
    if (!flashOn || !flashOff)
        return;
    flashOn->resetOnDisappear = flashOff->resetOnDisappear = false;
    // If the animation already fits, nothing restarts. So "flash_off" plays only when "flash_on"
    // is playing at the moment the light comes back.
    const bool isFlashing = flashOn->getState() == AnimationController::Playing;
    if (isLow == isFlashing)
        return;
    (isLow ? flashOff : flashOn)->stop();
    (isLow ? flashOn : flashOff)->play();
}

void StatusBarPentagram::showWait()
{
    if (!moreLabel)
        return;
    const bool isCharged = config().getInt(lightTypeKey) != 3;
    if (statLabel)
        statLabel->setVisible(isCharged);
    // Once hidden, the wait stays hidden until showPower() brings it back.
    if (!moreLabel->isVisible())
        return;

    const int64_t wait = getLightWaitTime();
    if (!isCharged || wait <= 0)
        showMore(false);
    else if (wait != shownWait)
    {
        shownWait = wait;
        moreLabel->setText(false, formatString(localizedText("MORE_LIGHT"), formatTime(wait)));
    }
}

/*
 * Rations the player's attempts at artifacts in free-to-play games. A stock of attempts shrinks
 * with each failure and is filled up when a day has passed since the last reset, or when the
 * player pays. Number and reset time are kept as properties of the artifact manager: read when the
 * widget appears, written after each change. The display shows either the number left or the time
 * until the next filling.
 */
#include "progression/artifacts/ArtifactSubmit.h"

#include "core/Clock.h"
#include "core/Config.h"
#include "core/Device.h"
#include "core/EventDispatcher.h"
#include "core/FormatTime.h"
#include "core/ReadNumber.h"
#include "goods/CommodityMana.h"
#include "progression/artifacts/ArtifactMng.h"
#include "ui/widgets/Label.h"

#include <algorithm>

namespace
{
constexpr int allAttempts = 100;
constexpr int64_t day = 86400;

const char* const timeKey = "submitLastTime";
const char* const attemptsKey = "submitAttempts";

int64_t getNow()
{
    return currentTime();
}

void switchStatusBarPane(Widget* sender, const std::string& pane)
{
    std::vector<std::string> words = {pane};
    sendEvent("bar_pane", sender, &words);
}

void showPart(Widget& widget, const std::string& name, bool visible, const std::string& value)
{
    Widget* const part = widget.findChild(name, true);
    // A layout may leave out either part.
    if (!part)
        return;
    part->setVisible(visible);
    if (visible)
        setChildText(*part, "value", false, value);
}
}

ArtifactSubmit::ArtifactSubmit(const std::string& name)
    : Widget(name), price(config().getInt("price_attempts")), limited(isFreeToPlay(Device::instance()->getGameType()))
{
}

void ArtifactSubmit::willAppear()
{
    Widget::willAppear();
    answerWhileShown("submit");
    loadState();
    refresh();
}

void ArtifactSubmit::update(double elapsedMs)
{
    Widget::update(elapsedMs);
    if (lastResetTime > getNow())    // the clock was set back: the day begins anew
    {
        // A reset time in the future would make the wait longer than a day; moved to now, it is
        // one day at most. The attempts stay as they are.
        lastResetTime = getNow();
        saveState();
    }
    if (getNow() - lastResetTime >= day)
        restoreAttempts();
    else if (!mayTry())
        refresh();    // its time runs
}

// Attempts

void ArtifactSubmit::countFailure()
{
    // Unlimited games count nothing, and the number stops at 0.
    if (!limited || attempts < 1)
        return;
    --attempts;
    refresh();
    saveState();
}

void ArtifactSubmit::restoreAttempts()
{
    attempts = allAttempts;
    // Bought attempts start a new day as well, so the free filling comes a full day after the
    // purchase.
    lastResetTime = getNow();
    refresh();
    saveState();
    sendEvent("event_artifact_attempt_change", this);
}

void ArtifactSubmit::loadState()
{
    const ArtifactMng& artifacts = *getArtifacts();
    int64_t saved = allAttempts;
    readInteger(getPropertyOr(&artifacts, attemptsKey, ""), saved);
    // Clamped before it is narrowed to int, so a huge number can't wrap: 250 becomes 100 and -3
    // becomes 0.
    attempts = static_cast<int>(std::clamp<int64_t>(saved, 0, allAttempts));
    lastResetTime = getNow();
    readInteger(getPropertyOr(&artifacts, timeKey, ""), lastResetTime);
}

void ArtifactSubmit::saveState()
{
    ArtifactMng& artifacts = *getArtifacts();
    artifacts.set(timeKey, std::to_string(lastResetTime));
    artifacts.set(attemptsKey, std::to_string(attempts));
    // The properties have to be set first, as this writes them to the file together with the
    // artifacts.
    artifacts.save();
}

void ArtifactSubmit::refresh()
{
    // Without a limit the full number is shown and the timer stays hidden.
    const int shown = limited ? attempts : allAttempts;
    showPart(*this, "attempts", shown > 0, std::to_string(shown) + "/" + std::to_string(allAttempts));
    // Reset at 1000 and now 80000 give 1000 + 86400 - 80000 = 7400 seconds to wait.
    showPart(*this, "timer", shown == 0, formatTime(lastResetTime + day - getNow()));
}

// Buying all of them anew

bool ArtifactSubmit::handleCommand(const std::string& name, const std::vector<std::string>&)
{
    if (name != "buy")
        return false;
    showBuyBox();
    return true;
}

void ArtifactSubmit::showBuyBox()
{
    // The status bar turns to the mana before the box opens, and onClosed turns it back.
    switchStatusBarPane(this, "mana");
    sale.offer({.price = static_cast<uint32_t>(price),
                .question = "ART_BUY_ATTEMPTS_MSG",
                .noManaText = "ART_MSG_NO_MANA",
                .onPaid = [this] { restoreAttempts(); },
                .onClosed = [this] { switchStatusBarPane(this, "back"); }});
}

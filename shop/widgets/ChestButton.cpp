/*
 * Decides from two stored times whether the chest is on offer, and turns changes of that answer
 * into events. Each update asks isChestThere, which also writes the settings, so asking can start
 * or end a period. The button's own "enabled" holds the previous answer, and a click counts only
 * while it is true.
 */
#include "shop/widgets/ChestButton.h"

#include "core/Clock.h"
#include "core/Config.h"
#include "core/Device.h"
#include "core/FormatTime.h"
#include "shop/rewards/MessageBoxChest.h"
#include "ui/Screens.h"
#include "ui/widgets/Label.h"

static const char* const lastShown = "chest_last_time_shown";
static const char* const timerStarted = "chest_last_timer_started";

bool isChestThere(int64_t now)
{
    Config& settings = config();
    // A clock that was set back does no harm.
    const auto read = [&](const char* key) { return settings.getInt(key) > now ? 0 : int64_t{settings.getInt(key)}; };
    const int64_t shown = read(lastShown), started = read(timerStarted);
    const int64_t interval = settings.getInt("chest_shown_time_interval");
    const int64_t duration = settings.getInt("chest_timer_duration");
    if (!settings.getBool("chest_enable") || !Device::instance()->hasVideoAvail() || now - shown < interval)
        return false;

    // A start counts only if it is later than the last end and no older than the interval, so one
    // left over from a long absence begins afresh.
    const bool isRunning = started > shown && now - started <= interval;
    if (isRunning && now - started < duration)
        return true;
    // Without a running timer a new one starts, and the chest is there at once. With a duration of
    // 300 and a start at 1000, the call at 1300 sets both times to 1300 and answers false. Being
    // equal, they do not count as running once the interval is over.
    settings.setInt(timerStarted, static_cast<uint32_t>(now));
    if (isRunning)
        settings.setInt(lastShown, static_cast<uint32_t>(now));
    return !isRunning;
}

ChestButton::ChestButton(const std::string& name) : JButton(name) {}

ChestButton::~ChestButton() = default;

void ChestButton::willAppear()
{
    JButton::willAppear();
    setVisible(false);
    enabled = false;
    delegate = this;
}

void ChestButton::update(double elapsedMs)
{
    JButton::update(elapsedMs);
    const int64_t now = currentTime();
    const bool isThere = isChestThere(now);
    if (isThere && !enabled)
        setVisible(true);
    // Must come before "enabled" is renewed, or no change would be seen.
    if (isThere != enabled)
        sendEvent(isThere ? "chest_show" : "chest_hide", this);
    enabled = isThere;

    auto* const time = findChildOf<Label>("timer_text");
    if (isThere && time)
        time->setText(false, formatTime(config().getInt(timerStarted) + config().getInt("chest_timer_duration") - now));
}

void ChestButton::buttonClicked(JButton*)
{
    if (!enabled)
        return;
    chest = std::make_unique<MessageBoxChest>();
    fillMessageBox(chest.get(), nullptr, 0, "", "", "");
}

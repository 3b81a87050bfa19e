/*
 * Explains recharging hints in a message box when the hint dialog opens while one of them
 * recharges. The event makes the stage Due, the next check() runs step(), which shows the box, and
 * closing it completes the tutorial and saves the game.
 */
#include "progression/tutorials/TutorialHintDialog.h"

#include "core/Device.h"
#include "core/GameType.h"
#include "goods/CommodityHint.h"
#include "goods/CommodityManager.h"
#include "ui/Screens.h"

static bool isAnyHintRecharging()
{
    for (const char* name : {"hint1", "hint2", "hint3"})
        if (const auto* hint = dynamic_cast<const CommodityHint*>(findCommodity(name)))
            if (hint->needsRecharge())
                return true;
    return false;
}

TutorialHintDialog::TutorialHintDialog()
{
    listenTo({"event_open_hint_dialog"});
}

bool TutorialHintDialog::onEvent(const Event& event)
{
    if (stage != Told && isAnyHintRecharging())
        stage = Due;
    return TutorialCondition::onEvent(event);
}

void TutorialHintDialog::step()
{
    fresh = true;
    if (stage != Due)
        return;
    // Set before the box opens, so no event in the meantime can make it due again.
    stage = Told;
    const bool isPaid = Device::instance()->getGameType() == PaidGame;
    showMessageBox(this, 0, isPaid ? "MESSAGEBOX_TUTORIAL_HINT_DIALOG_PAID" : "MESSAGEBOX_TUTORIAL_HINT_DIALOG_F2P",
                   "MESSAGEBOX_CONTINUE");
}

void TutorialHintDialog::dialogClosed(Dialog*, DialogTag)
{
    // Comes before saving, so that the saved state is already Complete.
    completeActions();
    saveGame();
}

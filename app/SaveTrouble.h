#pragma once

#include "core/EventDispatcher.h"
#include "ui/DialogManager.h"

#include <set>
#include <string>

// Tells the player what the disk does to their saves.
class SaveTrouble : public EventListener, public DialogDelegate
{
public:
    SaveTrouble();
    void quit();    // the game ends, unless the player wants what isn't saved yet to be tried again
    void update(double elapsedMs);
    bool dismissQuestion();    // false when none is open
    bool onEvent(const Event& event) override;

private:
    void dialogClosed(Dialog* dialog, DialogTag tag) override;

    std::set<DialogTag> shown;    // boxes that are open, or wait for others
    DialogManager questions;      // which stand before any other box: whoever closes the window waits for no other
};

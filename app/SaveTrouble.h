#pragma once

#include "core/EventDispatcher.h"
#include "ui/Dialog.h"

#include <set>
#include <string>

// Tells the player what the disk does to their saves: once for each trouble, and again when it comes back.
class SaveTrouble : public EventListener, public DialogDelegate
{
public:
    SaveTrouble();
    void quit();    // the game ends, unless the player wants what isn't saved yet to be tried again
    bool onEvent(const Event& event) override;

private:
    void dialogClosed(Dialog* dialog, DialogTag tag) override;

    std::set<std::string> told;    // events
};

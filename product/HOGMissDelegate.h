#pragma once

#include "ui/Dialog.h"

class PlanetMission;

// What opens the second picture to search is also asked for on the planet. Such missions end in words of their own:
// what is still missing, or the news that the picture is open.
class HOGMissDelegate : public DialogDelegate
{
public:
    void addFirstMissions();    // once for each player
    void adoptMissions();       // they end here from now on
    void dialogShown(Dialog* dialog, DialogTag tag) override;
    void dialogClosed(Dialog* dialog, DialogTag tag) override;

private:
    bool congratulate(PlanetMission& mission);    // whether it had words for that
};

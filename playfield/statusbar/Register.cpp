#include "core/Factory.h"
#include "playfield/RegisterPlayfield.h"
#include "playfield/statusbar/StatusBarActionBox.h"
#include "playfield/statusbar/StatusBarArtDescHeader.h"
#include "playfield/statusbar/StatusBarControl.h"
#include "playfield/statusbar/StatusBarCounter.h"
#include "playfield/statusbar/StatusBarGoal.h"
#include "playfield/statusbar/StatusBarItem.h"
#include "playfield/statusbar/StatusBarPentagram.h"
#include "playfield/statusbar/StatusBarProgress.h"
#include "playfield/statusbar/StatusBarQuestEndMsg.h"

void registerPlayfieldStatusBar()
{
    registerFactory<StatusBarActionBox>("StatusBarActionBox");
    registerFactory<StatusBarArtDescHeader>("StatusBarArtDescHeader");
    registerFactory<StatusBarControl>("StatusBarControl");
    registerFactory<StatusBarElements>("StatusBarElements");
    registerFactory<StatusBarGoal>("StatusBarGoal");
    registerFactory<StatusBarGroups>("StatusBarGroups");
    registerFactory<StatusBarItem>("StatusBarItem");
    registerFactory<StatusBarPentagram>("StatusBarPentagram");
    registerFactory<StatusBarProgress>("StatusBarProgress");
    registerFactory<StatusBarQuestEndMsg>("StatusBarQuestEndMsg");
}

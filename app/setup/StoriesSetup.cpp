#include "app/GameApplication.h"
#include "app/setup/Areas.h"
#include "game/state/GameFlow.h"
#include "ui/Layout.h"
#include "ui/Screens.h"

void setUpStories(GameApplication& application)
{
    application.addSetupStep(
        [&application]
        {
            // How far the player is in the given quest, or in the one that is played
            application.addCommand(
                "quest_progress",
                [&application](const CommandParameters& p)
                {
                    GameFlow& flow = *gameFlow();
                    if (!p[0].empty())
                        flow.setCurrentGame(p[0]);
                    application.handleCommand("layout", {flow.getCurrentGameName() + "_progress", "crossfade"});
                });
        });
    application.addFrameStep(
        [](double elapsedMs)
        {
            const Layout* const screen = getCurrentLayout();
            if (screen && screen->hasPlayTime)
                gameFlow()->update(elapsedMs);
        });
}

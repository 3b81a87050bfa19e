#include "playfield/statusbar/StatusBar.h"

#include "core/Strings.h"
#include "game/state/Game.h"
#include "ui/widgets/PaneControllerWidget.h"

void switchStatusBar(Widget& screen, const Game* game)
{
    auto* bar = screen.findChildOf<PaneControllerWidget>("status_bar");
    if (!bar || !game)
        return;
    bar->update(0);    // a bar that has just appeared is still busy with its first pane
    bar->switchPane(game->getGameType());
    bar->update(0);
    bar->setVisible(ofToInt(getPropertyOr(game, "showStatusBar", "1")) != 0);
}

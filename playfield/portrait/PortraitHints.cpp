#include "playfield/portrait/PortraitHints.h"

#include "game/state/GameFlow.h"
#include "playfield/Hints.h"
#include "playfield/portrait/GroupRequests.h"
#include "progression/hints/ArtHintItem.h"
#include "ui/Screens.h"
#include "ui/text/SimpleMessageQueue.h"

void PortraitHints::toggle()
{
    if (isShown())
        hide();
    else
        popup.showAbove(screen.findChild("hints", true), screen);
}

void PortraitHints::use(int kind)
{
    Game* game = gameFlow()->getCurrentGame();
    if (hintCommodityCount(kind) == 0)
        return openShopAt("hint" + std::to_string(kind));
    if (!game || !show(*game, game->findHintReaction(), kind))
        return refuseHint(game);
    sendEvent("use_hint_" + std::to_string(kind), &screen);
    gameFlow()->goods.useHint(kind);
}

// False when there is nothing to show.
bool PortraitHints::show(const Game& game, const LogicReactionInfo& reaction, int kind)
{
    const auto pair = findHintedPair(game, reaction.source);
    if (pair.empty() || reaction.result.names.empty())
        return false;
    if (kind == 1)
    {
        getMessageQueue()->addMessage("HINT_ELEMENT", chooseHintedElement(game, reaction.result));
        changeLayout("Hint1");
        return true;
    }

    requests.showGroups(pair[0]->group, pair[1]->group);
    if (kind == 3)
        requests.reactPair(pair[0]->name, pair[1]->name);
    requests.serve();
    return true;
}

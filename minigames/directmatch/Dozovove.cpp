#include "minigames/directmatch/Dozovove.h"

#include "core/Clock.h"
#include "core/JEvent.h"
#include "core/Strings.h"
#include "game/state/GameFlow.h"
#include "ui/Screens.h"

#include <utility>

static constexpr const char* package = "dozovove";

void Dozovove::willAppear()
{
    LayoutMatchDirect::willAppear();
    getCommandHandlerRegistry()[package] = this;
    gameFlow()->setCurrentGame(package);
    initPending = true;
    sendJsonEvent("e_start_mini_games", this, formatString(R"({"game": "%s", "time": %d})", package, currentTime()));
}

void Dozovove::didAppear()
{
    const int score = gameFlow()->getCurrentGame()->getUserDataScore();
    sendJsonEvent("e_finish_mini_games", this,
                  formatString(R"({"game": "%s", "time": %d, "score": %d})", package, currentTime(), score));
    LayoutMatchDirect::didAppear();
}

void Dozovove::willDisappear()
{
    unregisterCommandHandler(package, this);
    if (!initPending)
        leaveGame();
    LayoutMatchDirect::willDisappear();
}

void Dozovove::update(double elapsedMs)
{
    if (std::exchange(initPending, false))
        startGame();
    LayoutMatchDirect::update(elapsedMs);
}

void Dozovove::drawContent()
{
    if (!initPending)
        LayoutMatchDirect::drawContent();
}

// Points of the parent become whole units of the game.

bool Dozovove::touchDown(const ofPoint& point)
{
    if (LayoutMatchDirect::touchDown(point))
        return true;
    const ofPoint own = toLocal(point);
    return getBounds().inside(own) && pressAt(static_cast<int>(own.x), static_cast<int>(own.y));
}

bool Dozovove::touchMoved(const ofPoint& point)
{
    const bool taken = LayoutMatchDirect::touchMoved(point);
    const ofPoint own = toLocal(point);
    return dragTo(static_cast<int>(own.x), static_cast<int>(own.y)) || taken;
}

bool Dozovove::touchUp(const ofPoint& point)
{
    const bool taken = LayoutMatchDirect::touchUp(point);
    const ofPoint own = toLocal(point);
    return releaseAt(static_cast<int>(own.x), static_cast<int>(own.y)) || taken;
}

bool Dozovove::handleCommand(const std::string& name, const std::vector<std::string>&)
{
    if (name != "leave")
        handleHudCommand(name);
    else if (isHelpShown())
        handleHudCommand("back");
    else
        changeLayout("back", "crossfade");
    return true;
}

#include "playfield/reaction/ReactionPlayback.h"

#include "game/state/GameFlow.h"
#include "playfield/statusbar/StatusBar.h"
#include "ui/Screens.h"
#include "ui/text/SimpleMessageQueue.h"

void ReactionPlayback::willAppear()
{
    Layout::willAppear();
    Widget::update(0);    // everything takes its place, so that the flight starts where the elements lay
    effectors.clear();
    ownedWidgets.clear();
    messageText = getMessageQueue()->getMessage("REACTION_ELEMENTS");
    message = ReactionMessage::fromText(messageText);
    handedOver = false;
    switchStatusBar(*this, gameFlow()->getGame(message.game));
}

void ReactionPlayback::addOwnedWidget(std::unique_ptr<Widget> widget)
{
    ownedWidgets.push_back(std::move(widget));
}

void ReactionPlayback::addEffector(std::unique_ptr<Effector> effector)
{
    effectors.addEffector(std::move(effector));
}

void ReactionPlayback::didDisappear()
{
    ownedWidgets.clear();
    effectors.clear();
    Layout::didDisappear();
}

void ReactionPlayback::update(double elapsedMs)
{
    Layout::update(elapsedMs);
    effectors.update(elapsedMs);
    if (handedOver)
        changeToResult();
}

// Leaving

void ReactionPlayback::handOver()
{
    if (handedOver)
        return;
    handedOver = true;
    getMessageQueue()->addMessage("REACTION_RESULT", messageText);
    changeToResult();
}

// Asked again in every frame: the screens may be busy with another change at first.
void ReactionPlayback::changeToResult()
{
    changeLayout("ReactionResult");
}

bool ReactionPlayback::touchUp(const ofPoint&)
{
    handOver();
    return true;
}

void ReactionPlayback::onBack()
{
    handOver();
}

void ReactionPlayback::onPause()
{
    pendingLayoutName = "Groups";
}

bool ReactionPlayback::handleCommand(const std::string& name, const std::vector<std::string>&)
{
    if (name == "skip")
        handOver();
    else if (name == "initialize")
        changeLayout("Groups");
    return false;
}

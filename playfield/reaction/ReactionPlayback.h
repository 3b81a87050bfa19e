#pragma once

#include "game/ReactionMessage.h"
#include "ui/Layout.h"
#include "ui/animation/EffectorGroup.h"

#include <memory>
#include <string>
#include <vector>

// A screen on which elements fly, as "REACTION_ELEMENTS" tells. A tap or the back key skips the rest. What comes of it
// is shown by the next screen.
class ReactionPlayback : public Layout
{
public:
    void addOwnedWidget(std::unique_ptr<Widget> widget);    // kept until the screen goes
    void addEffector(std::unique_ptr<Effector> effector);

    void willAppear() override;
    void didDisappear() override;
    bool touchUp(const ofPoint& point) override;
    void onPause() override;
    std::string takePendingLayoutName() override { return "Groups"; }
    void onBack() override;
    void update(double elapsedMs) override;
    bool handleCommand(const std::string& name, const std::vector<std::string>& params) override;

protected:
    void handOver();    // it is over: the result shows as soon as the screens can change

    ReactionMessage message;
    EffectorGroup effectors;
    std::vector<std::unique_ptr<Widget>> ownedWidgets;

private:
    void changeToResult();

    std::string messageText;    // goes on to the next screen as it is
    bool handedOver = false;
};

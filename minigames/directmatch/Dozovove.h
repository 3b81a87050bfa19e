#pragma once

#include "minigames/directmatch/LayoutMatchDirect.h"
#include "ui/CommandHandler.h"

// "Dozovove": the swapping game on its screen. Each appearance goes on with the saved game. It takes the commands of
// its tool bar as "dozovove": "hint", "help", "back" from there, and "leave", which goes back from wherever it is.
class Dozovove : public qv_directmatch::LayoutMatchDirect, public CommandHandler
{
public:
    void willAppear() override;
    void didAppear() override;
    void willDisappear() override;
    void update(double elapsedMs) override;
    void drawContent() override;
    bool touchDown(const ofPoint& point) override;
    bool touchMoved(const ofPoint& point) override;
    bool touchUp(const ofPoint& point) override;
    bool handleCommand(const std::string& name, const std::vector<std::string>& params) override;

private:
    bool initPending = false;
};

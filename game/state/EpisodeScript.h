#pragma once

#include <string>

class Game;
class GameFlow;
struct Command;

// Leads through the episode that is played: does what its conditions are due for, and asks for the screens that this
// takes.
class EpisodeScript
{
public:
    explicit EpisodeScript(GameFlow& flow) : flow(flow) {}

    void run();
    void clear();                                              // no screen is asked for any more
    void completePendingCommand();                             // the screen has changed
    const std::string& getLayout() const { return layout; }    // where it wants to go
    const std::string& getLayoutParam() const { return layoutParam; }
    bool isLayoutRequested() const { return pendingAction != nullptr; }
    bool isTeaserRequested() const;    // the scene called getLayoutParam(), which waits until play is opened

private:
    void runScriptOf(Game& game);
    void executeCommand(Game& game, Command& action);
    void requestLayout(const std::string& name, const std::string& parameter, Command& action);

    GameFlow& flow;
    std::string layout;
    std::string layoutParam;
    bool isRunning = false;
    Command* pendingAction = nullptr;    // waits for a change of the screen
};

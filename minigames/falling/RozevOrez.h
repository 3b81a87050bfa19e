#pragma once

#include "core/EventDispatcher.h"
#include "minigames/HudElements.h"
#include "minigames/Pause.h"
#include "minigames/falling/EltsGrid.h"
#include "minigames/falling/FallingEffects.h"
#include "minigames/falling/FallingProgress.h"
#include "minigames/falling/FallingTile.h"
#include "minigames/falling/IMTGame.h"
#include "minigames/falling/LandingRules.h"
#include "minigames/falling/Pace.h"
#include "minigames/falling/RozevOrezTut.h"
#include "minigames/falling/Supply.h"
#include "minigames/falling/TargetElement.h"
#include "ui/CommandHandler.h"
#include "ui/Dialog.h"

#include <memory>
#include <string>
#include <vector>

class Game;

// "RozevOrez": the falling game. Elements fall one at a time into a field of 6 x 7. The player steers them, drops them
// with a flick, and swaps them with the next one by a tap. One that lands turns the neighbours that it reacts with into
// the result. A level ends when enough elements are found, the game when there is no room left on top.
//
// Times are seconds and places those of the widget, 322 x 420, unless a name says otherwise.
class RozevOrez : public Widget,
                  public Pause,
                  public IMTGame,
                  public CommandHandler,
                  public DialogDelegate,
                  public EventListener
{
public:
    enum Phase
    {
        Playing = 0,
        LevelEnding = 1,
        GameEnding = 2,
        GameOver = 3,
        LevelEnded = 4,
        Stopped = 5
    };

    bool pressAt(int x, int y);    // true: taken
    bool dragTo(int x, int y);
    bool releaseAt(int x, int y);

    void willAppear() override;
    void willDisappear() override;
    void didDisappear() override;
    bool touchDown(const ofPoint& point) override;
    bool touchMoved(const ofPoint& point) override;
    bool touchUp(const ofPoint& point) override;
    void update(double elapsedMs) override;
    void drawContent() override;
    bool handleCommand(const std::string& name, const std::vector<std::string>& params) override;
    void dialogShown(Dialog* dialog, DialogTag tag) override;
    void dialogClosed(Dialog* dialog, DialogTag tag) override;
    bool onEvent(const Event& event) override;

    Widget* getWidget() override { return this; }
    RozevOrezElement* findElement(const std::string& name) override { return progress.book.findElement(name); }
    void makeInPackage(const RozevOrezReaction& reaction) override { applyReactionToMainGame(*game, reaction); }
    void sendScoreEvent(bool playAnimation) override;
    void sendOpenElementEvent(bool playAnimation) override;

    // What a player sees
    Phase getPhase() const { return phase; }
    EltsGrid& getGrid() { return grid; }
    LandingRules& getRules() { return rules; }
    const RenderedFallingElement* getFallingTile() const { return fallingTile.get(); }
    const Supply& getSupply() const { return supply; }
    const FallingProgress& getProgress() const { return progress; }

private:
    enum OpenBox
    {
        NoBox = 0,
        LevelUpBox = 1,
        EndBox = 2
    };

    // From start to end
    void startGame();
    void loadTutorial();
    void startTutorial();
    bool tutorialTouch();
    void startLevel();
    void newGame();
    void play(float seconds);
    void levelUp();
    void gameOver();
    void showEndBox();
    void leaveGame();
    void stopGame();
    std::vector<FallingEffects::Tile> takeOutAll();
    void drawGridTiles();

    // The falling tile: RozevOrezFall.cpp
    void spawnNextElement();
    float getCellFallTime() const;
    void land(const Cell& cell);
    void swapFallingElement();
    void updateHint(float seconds);

    // RozevOrezSave.cpp
    void saveGame();
    bool loadGame();
    void loadTiles(const std::vector<std::string>& contents, const std::vector<std::string>& flags);

    Game* game = nullptr;
    FallingProgress progress;
    EltsGrid grid;
    HudElements hud;
    FallingEffects effects{hud};
    RozevOrezTut tutorial;
    TargetElement target{*this};
    FallingTile fallingTile{grid, effects};
    Pace pace{grid, progress};
    Supply supply{*this, grid, progress, pace};
    LandingRules rules{*this, grid, progress, effects, target, fallingTile};

    Phase phase = Playing;
    bool startPending = false;
    bool isAway = false;    // the player looks at another window
    OpenBox openBox = NoBox;
    bool pressed = false;

    float autosaveClock = 0;
    float hintClock = 0;
};

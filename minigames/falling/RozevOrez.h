#pragma once

#include "core/EventDispatcher.h"
#include "minigames/HudElements.h"
#include "minigames/Pause.h"
#include "minigames/falling/EltsGrid.h"
#include "minigames/falling/FallingEffects.h"
#include "minigames/falling/FallingProgress.h"
#include "minigames/falling/IMTGame.h"
#include "minigames/falling/RozevOrezTut.h"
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
    enum Landing    // what it has caused
    {
        Nothing = 0,
        Blast = 1,
        Reactions = 2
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

    HudElements& getHud() override { return hud; }
    MatchElements& getElements() override { return progress.book.elements; }
    Widget* getWidget() override { return this; }
    RozevOrezElement* findElement(const std::string& name) override { return progress.book.findElement(name); }

    // What a player sees
    Phase getPhase() const { return phase; }
    EltsGrid& getGrid() { return grid; }
    const RenderedFallingElement* getFallingTile() const { return fallingTile.get(); }
    const std::vector<std::string>& getNextElements() const { return nextElements; }
    const FallingProgress& getProgress() const { return progress; }

    // Landing in a cell: RozevOrezReactions.cpp
    Landing resolveLanding(const Cell& cell);
    void sendScoreEvent(bool playAnimation);
    void sendOpenElementEvent(bool playAnimation);

    // The next elements: RozevOrezChoice.cpp
    std::string chooseNextElement(const std::vector<std::string>& candidates) const;
    float computeDifficulty() const;
    void updateSlots();

private:
    enum OpenBox
    {
        NoBox = 0,
        LevelUpBox = 1,
        EndBox = 2
    };

    static constexpr int queueLength = 3;
    static constexpr float stepGlide = 150;    // how fast a picture follows its tile, a second

    // From start to end
    void startGame();
    void loadTutorial();
    void startTutorial();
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
    void refillQueue();
    void sendSlotEvent(int index, const std::string& name);
    Cell chooseSpawnCell() const;
    void spawnNextElement();
    void setFallingTile(FallingEffects::Tile tile);
    void findFallingPartners();
    float getCellFallTime() const;
    void updateFall(float seconds);
    void land(const Cell& cell);
    void updateAim();
    void swapFallingElement();
    void updateHint(float seconds);
    float lerpDifficulty(float from, float to) const;
    int lerpDifficultyInt(int from, int to) const;

    // What the player does with it, and what tiles do by themselves: RozevOrezControl.cpp
    void dropFallingTile();
    bool moveFallingTile(const ofPoint& point, float speed);    // whether it has stayed where it was
    bool tutorialTouch(int x, int y);
    void updateGrid(float seconds);
    void updateTile(const Cell& cell, float seconds);
    void fall(const Cell& cell, float seconds);
    void updateReplacedTile(const Cell& cell);
    bool startFallIfUnsupported(const Cell& cell);    // whether the tile stays

    // Reactions
    struct Change    // of the tile in a cell into another element
    {
        Cell cell;
        std::string result;
    };
    struct Find    // a new element
    {
        Cell cell;    // where it was made
        const RozevOrezElement* element;
    };
    void showFinds(const std::vector<Find>& finds);
    void blastRows(const Cell& landed, const std::vector<Change>& reacting);
    void spreadResults(const Cell& landed, const std::vector<Cell>& settled, std::vector<Change>& changes) const;
    void replaceTiles(const Cell& landed, const std::vector<Change>& changes, size_t reactingCount);
    std::vector<const RozevOrezElement*> applyReaction(const RozevOrezReaction& reaction);    // what is new
    void makeTarget();
    void addChainPoints(const RenderedFallingElement& replaced);
    void showScorePopup(const std::vector<Change>& changes);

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

    Phase phase = Playing;
    bool startPending = false;
    bool isAway = false;    // the player looks at another window
    OpenBox openBox = NoBox;

    float difficulty = 0;    // 0 to 1
    float autosaveClock = 0;

    std::vector<std::string> nextElements;    // the next one first
    FallingEffects::Tile fallingTile;
    std::unique_ptr<RenderedFallingElementAim> aimTile;
    std::vector<std::string> fallingPartners;
    float cellFallTime = 1.5f;
    float fallClock = 0;    // since it entered its cell
    int fallStep = 0;       // in that cell
    float hintClock = 0;

    bool pressed = false, dragging = false;
    int pressX = 0, pressY = 0;
    int grabX = 0, grabY = 0;    // where the tile was then
    int lastY = 0;
    float trailY = 0;    // follows the pointer, and falls behind in a flick
    float dragTime = 0;
    struct
    {
        int now = 0, before = 0;
    } hardDrops;    // in this stretch of five seconds and in the last one
    float hardDropClock = 0;
};

#pragma once

#include "minigames/HudElements.h"
#include "minigames/Pause.h"
#include "minigames/directmatch/FieldAction.h"
#include "minigames/directmatch/MatchField.h"
#include "minigames/directmatch/MatchRules.h"
#include "minigames/directmatch/TileHand.h"
#include "minigames/directmatch/Tutorial.h"
#include "ui/Dialog.h"

#include <memory>
#include <string>
#include <vector>

namespace qv_directmatch
{

struct MatchLevel
{
    int target = 0;      // elements to open
    std::string text;    // once it is reached
};

// The swapping game: the player pushes a tile onto its neighbour, and what reacts goes and makes room for new tiles.
class LayoutMatchDirect : public Widget, public Pause, public DialogDelegate
{
public:
    void startGame();    // goes on with the saved one, if any
    bool pressAt(int x, int y);
    bool dragTo(int x, int y);
    bool releaseAt(int x, int y);
    void leaveGame();
    void save();

    void update(double elapsedMs) override;
    void drawContent() override;
    void keyPressed(int key) override;    // p pauses, x gives a hint, z clears the field
    void dialogClosed(Dialog* dialog, DialogTag tag) override;
    void handleHudCommand(const std::string& name);    // "hint", "help", "back" from there

    // For what happens on the field
    void startAction(std::unique_ptr<FieldAction> action);
    int openReactionResults(const RozevOrezReaction& reaction);    // how many were new
    void addScore(int points);
    void showReaction(const ofPoint& place);
    void showLevelUpBox();
    Game* getGame() const { return game; }
    int getScore() const { return score; }
    bool isHelpShown() const { return state == HelpView; }

    MatchRules rules;
    MatchField field{rules};
    Tutorial tutorial;
    int chainCounter = 0;    // how far reactions have led from one to the next

private:
    enum State
    {
        HelpView,
        LevelUp,
        Playing
    };

    void newGame();
    bool load();    // false: there is no game to go on with
    std::unique_ptr<graphic::RenderedText> makeNote(const std::string& key) const;    // amid the screen
    void buildLevels();
    void checkProgress();
    void checkMoves();
    void showStartHint();
    void grantVoid();
    void fillField();
    void reapActions();
    bool isFieldBusy() const { return !actions.empty() || field.isAnythingFalling(); }

    void trySwap(const Move& move);
    void showHint(const Move& pair);
    void showRandomHint();
    void startShuffle();
    void startLevelComplete();
    void advanceLevel();
    void showHelp(bool shown);

    void sendOpenElementEvent(bool animated);
    void sendScoreEvent(bool animated);
    void reportScore();

    Game* game = nullptr;
    State state = Playing;
    int score = 0;
    int currentLevel = 0;
    std::vector<MatchLevel> levels;               // the last one is the end
    std::vector<std::string> withheldElements;    // opened, but hidden by the kids-safe option

    std::vector<std::unique_ptr<FieldAction>> actions;    // in the order in which they began
    TileHand hand{field};
    Move hintPair;               // which the player is to try first
    float hintCountdown = 10;    // seconds
    float autosaveCountdown = 60;

    std::unique_ptr<graphic::RenderedText> noReactionsText, pausedText;
    std::unique_ptr<graphic::WrappedText> helpText;
    graphic::GraphicsContainer lights;    // on the glass, behind the tiles
    HudElements hud;
};

}

/*
 * Runs the falling game as a widget: it starts, saves and ends games and passes each frame on to
 * the falling tile, the rules and the effects. The phase steers it. Playing leads through
 * LevelEnding or GameEnding, where the effects finish, to a message box, and closing that box
 * returns to Playing. Starting waits for the first update after the widget appears, and leaving
 * saves before the field is cleared.
 */
#include "minigames/falling/RozevOrez.h"

#include "core/Clock.h"
#include "core/JEvent.h"
#include "core/JsonDocument.h"
#include "core/LocalizedText.h"
#include "core/Strings.h"
#include "framework/Graphics.h"
#include "game/state/GameFlow.h"
#include "ui/Screens.h"
#include "ui/widgets/Label.h"

#include <map>
#include <optional>
#include <utility>

static constexpr DialogTag endBoxTag = 1, levelUpBoxTag = 2;
static const std::string fallingGameName = "rozevorez";

// On and off the screen

void RozevOrez::willAppear()
{
    Widget::willAppear();
    effects.loadImages();
    gameFlow()->setCurrentGame(fallingGameName);
    // The first update() starts the game. Until then there is nothing to draw or save.
    startPending = true;
    isAway = false;
    hearWhileShown({"event_application_close", "event_application_return"});
    getCommandHandlerRegistry()[fallingGameName] = this;
    sendJsonEvent("e_start_mini_games", this,
                  formatString(R"({"game": "%s", "time": %d})", fallingGameName, currentTime()));
}

void RozevOrez::willDisappear()
{
    unregisterCommandHandler(fallingGameName, this);
    leaveGame();
    Widget::willDisappear();
}

void RozevOrez::didDisappear()
{
    // The field can go now, because leaveGame() has already saved it in willDisappear().
    grid.resetCells();
    effects.releaseImages();
    const Game* played = gameFlow()->getGame(fallingGameName);
    sendJsonEvent("e_finish_mini_games", this,
                  formatString(R"({"game": "%s", "time": %d, "score": %d})", fallingGameName, currentTime(),
                               played ? played->getUserDataScore() : 0));
    Widget::didDisappear();
}

void RozevOrez::leaveGame()
{
    if (phase == GameEnding || phase == GameOver)
        progress.restartLevel();    // as after the box that says so
    // Before startGame() has run, nothing is loaded that would be worth saving.
    if (phase != Stopped && !startPending)
        saveGame();
    stopGame();
}

void RozevOrez::stopGame()
{
    // No tile falls from now on. The phase Stopped also makes dialogClosed() ignore a box that
    // closes later.
    fallingTile.start(nullptr, getCellFallTime());
    effects.clear();
    supply.clear();
    openBox = NoBox;
    phase = Stopped;
}

// Start

void RozevOrez::startGame()
{
    game = gameFlow()->getCurrentGame();
    // The tables must stand before startLevel() chooses a target from them.
    progress.book.buildElementTables(*game);
    loadTutorial();
    if (!loadGame())
        newGame();
    startLevel();
}

// The layout marks what its messages point at.
void RozevOrez::loadTutorial()
{
    const Affine2D toGame = getGlobalTransform().invert();
    std::map<std::string, RozevOrezTut::Mark> marks;
    // A mark's origin is taken to global coordinates and from there into those of this widget.
    // Marks that the layout lacks are left out.
    for (const char* name : {"MT_TUT_01", "MT_TUT_02", "MT_TUT_03"})
        if (const Widget* mark = findChild(name, true))
            marks[name] = {toGame.transformPoint(mark->getGlobalTransform().transformPoint({})),
                           getPropertyOr(mark, "message_side", "")};
    tutorial.load(marks);
}

void RozevOrez::startLevel()
{
    target.choose(progress.book.foundNames(), progress.book.reactions);

    phase = Playing;
    hintClock = 0;
    supply.startLevel();
    spawnNextElement();
    sendScoreEvent(false);
    sendOpenElementEvent(false);
    pace.startLevel();
}

void RozevOrez::newGame()
{
    std::vector<std::string> startElements;
    if (const LogicEpisode* firstEpisode = gameFlow()->packageList.getEpisode("main_game_1"))
        startElements.assign(firstEpisode->startElements.begin(), firstEpisode->startElements.end());
    progress.newGame(startElements);
    tutorial.resetSteps();
    grid.initCells();
}

// Levels

void RozevOrez::levelUp()
{
    phase = LevelEnding;
    // The save has to follow completeLevel(), so that it holds the new level, and precede
    // takeOutAll(), which empties the field.
    progress.completeLevel();
    saveGame();

    effects.clearLevel(takeOutAll());
    const std::string message = formatString("%s\n\n%s", localizedText("LVL_UP"), progress.currentLevel()->info);
    showMessageBoxOfType("/message_box/msg_box_zelt.xml", this, levelUpBoxTag, message, "CONTINUE");
    openBox = LevelUpBox;
}

void RozevOrez::gameOver()
{
    // update() shows the box once the effects are over.
    phase = GameEnding;
    effects.endGame(takeOutAll());
}

void RozevOrez::showEndBox()
{
    sendScoreEvent(true);
    showMessageBoxOfType("/message_box/message_box_minigame_end.xml", this, endBoxTag,
                         formatString(localizedText("MT_YOUR_SCORE"), groupDigits(progress.score)), "CONTINUE");
    sendJsonEvent("event_gamecenter_report_score", this,
                  formatString(R"({"name": "500202", "score": %d})", progress.score));
    openBox = EndBox;
    // Leaving GameEnding here keeps update() from opening the box again.
    phase = GameOver;
}

std::vector<FallingEffects::Tile> RozevOrez::takeOutAll()
{
    std::vector<FallingEffects::Tile> tiles;
    const auto take = [&](FallingEffects::Tile tile)
    {
        if (tile)
            tiles.push_back(std::move(tile));
    };
    // The caller becomes the owner of all tiles. Empty cells and a missing falling tile or ghost
    // yield null, which is dropped.
    auto [falling, aim] = fallingTile.takeOut();
    take(std::move(falling));
    take(std::move(aim));
    grid.forEachCell([&](const Cell& cell) { take(grid.takeOut(cell)); });
    return tiles;
}

void RozevOrez::dialogShown(Dialog* dialog, DialogTag tag)
{
    if (tag == endBoxTag)
        setChildText(*dialog, "next", false,
                     formatString(localizedText("MT_LEVEL_AGAIN"), progress.countFoundAtLevelStart()));
}

void RozevOrez::dialogClosed(Dialog*, DialogTag tag)
{
    if (phase == Stopped)
        return;
    openBox = NoBox;
    if (tag == endBoxTag)
    {
        // After a lost game the level begins again from its start. After a finished one the game
        // simply goes on with the next tile.
        progress.restartLevel();
        return startLevel();
    }

    sendScoreEvent(true);
    sendOpenElementEvent(true);
    phase = Playing;
    spawnNextElement();
}

bool RozevOrez::handleCommand(const std::string& name, const std::vector<std::string>&)
{
    if (name == "swap" && !tutorial.isShowing())
        swapFallingElement();
    return false;
}

// The game waits while the player looks at another window.
bool RozevOrez::onEvent(const Event& event)
{
    isAway = event.name == "event_application_close";
    return false;
}

// Frames

void RozevOrez::update(double elapsedMs)
{
    if (startPending)
    {
        startGame();
        startPending = false;
    }
    Widget::update(elapsedMs);

    const float seconds = elapsedMs / 1000;
    hud.update(seconds);
    fallingTile.update(seconds);    // appears also while the game is explained
    // Comes before the test for a pause, since it may pause the game itself, which must hold from
    // this very frame.
    if (phase == Playing)
        startTutorial();
    // The end box halts everything. Behind the level box the effects still run, though play() does
    // not, as the phase is no longer Playing.
    if (isPaused() || isAway || openBox == EndBox)
        return;

    if (phase == Playing)
        play(seconds);
    effects.update(seconds);    // also behind the box that ends a level
    // Both endings wait here until their animation has finished.
    if (!effects.isOver())
        return;
    if (phase == GameEnding)
        showEndBox();
    else if (phase == LevelEnding)
        phase = LevelEnded;
}

void RozevOrez::startTutorial()
{
    if (tutorial.isCompleted("startup") || tutorial.isShowing() || !progress.isFirstLevel())
        return;
    if (!isPaused())
        pause();
    tutorial.startStep("startup");
}

void RozevOrez::play(float seconds)
{
    constexpr float autosavePeriod = 60;
    progress.playedTime += seconds;
    // Blocked cells mean that a reaction is still being shown, so the level ends a little later.
    if (progress.isTargetReached() && !grid.isAnyBlocked())    // the player has seen the last find
        return levelUp();
    pace.update(seconds);
    if (fallingTile.get())
        if (const std::optional<Cell> cell = fallingTile.fall(seconds, getCellFallTime()))
            land(*cell);
    // Asked again, because the tile may just have landed.
    if (fallingTile.get())
    {
        fallingTile.followHand(seconds);
        updateHint(seconds);
    }
    rules.update(seconds);

    autosaveClock += seconds;
    if (autosaveClock >= autosavePeriod)
    {
        autosaveClock = 0;
        saveGame();
    }
}

void RozevOrez::drawContent()
{
    if (startPending)
        return;
    if (openBox != EndBox)
    {
        effects.drawBelowTiles();
        drawGridTiles();
        fallingTile.draw(!tutorial.isShowing());
        // The colour is shared drawing state, so what the tiles have set must not tint the effects
        // above them.
        ofSetColor(255, 255, 255);
        effects.drawAboveTiles();
    }
    hud.drawAll();
    if (openBox == NoBox)
        tutorial.draw({getRect().width / 2, getRect().height / 2});
}

void RozevOrez::drawGridTiles()
{
    grid.forEachCell(
        [this](const Cell& cell)
        {
            if (RenderedFallingElement* tile = grid.getTile(cell))
                tile->draw();
        });
}

// What the layout shows

static void sendNumbers(const std::string& event, EventPointer sender, const std::vector<int>& numbers,
                        bool playAnimation)
{
    // A score of 120 with animation becomes {"value": [120], "playAni": true}.
    JsonDocument data;
    const JsonNodeRef value = data.getOrCreateChild("value", JsonArray);
    for (const int number : numbers)
        value.getOrCreateChild("", JsonInt).setInt(number);
    data.getOrCreateChild("playAni", JsonBool).setBool(playAnimation);
    sendEvent(event, sender, &data);
}

void RozevOrez::sendScoreEvent(bool playAnimation)
{
    sendNumbers("e_mt_changed_score", this, {progress.score}, playAnimation);
}

void RozevOrez::sendOpenElementEvent(bool playAnimation)
{
    const RozevOrezLevel* level = progress.currentLevel();
    // Sends the number found, then the number wanted, which is 0 when there is no current level.
    sendNumbers("e_mt_open_element", this, {progress.openedCount, level ? level->target : 0}, playAnimation);
}

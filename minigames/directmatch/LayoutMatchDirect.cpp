/*
 * Runs the swapping game: startGame() loads a saved game or begins a new one, update() drives the
 * frames, and touches become swaps. A swap starts an action that takes its tiles out of the field;
 * reapActions() calls finish() on it when it is over, which may start the next, and refills the
 * field once no action is left. After a landing, checkProgress() looks for moves, hints and a
 * reached level. While an action runs or a tile falls, the field is busy and swaps are refused.
 * startGame() has to come before drawing, which uses the notes it makes.
 */
#include "minigames/directmatch/LayoutMatchDirect.h"

#include "core/Clock.h"
#include "core/JEvent.h"
#include "core/LocalizedText.h"
#include "core/Random.h"
#include "core/Strings.h"
#include "framework/Graphics.h"
#include "framework/ScalingFont.h"
#include "framework/ScreenMetrics.h"
#include "game/state/GameFlow.h"
#include "media/FontManager.h"
#include "media/sound/SoundManager.h"
#include "minigames/directmatch/MatchActions.h"
#include "minigames/directmatch/ReactionLight.h"
#include "minigames/directmatch/ShuffleActions.h"
#include "minigames/directmatch/TileEffects.h"
#include "ui/LogicalClip.h"
#include "ui/Screens.h"

#include <algorithm>
#include <optional>
#include <utility>

namespace qv_directmatch
{

namespace
{

constexpr float hintDelay = 10;    // seconds without a move
constexpr float autosaveInterval = 60;
constexpr float tutorialSpeed = 0.15f;    // while there is something to read

constexpr ofRectangle glass = {3, 34, 314, 366};    // of the field; tiles fall behind its frame

constexpr DialogTag levelUpTag = 1;

ScalingFont* findFont(const std::string& name)
{
    const FontManager* fonts = getFontManager();
    return fonts ? fonts->getFont(name) : nullptr;
}

}

// The course of the game

std::unique_ptr<graphic::RenderedText> LayoutMatchDirect::makeNote(const std::string& key) const
{
    const ScreenMetrics& metrics = ScreenMetrics::instance();
    const ofPoint middle = {metrics.designWidth / 2.0f, metrics.designHeight / 2.0f};
    auto note = std::make_unique<graphic::RenderedText>(findFont("medium"), localizedText(key));
    // The middle is in screen coordinates, but the note is drawn inside this widget, so the
    // inverse transform brings it there.
    note->setPosition(getGlobalTransform().invert().transformPoint(middle));
    note->setScale(0.7f);
    return note;
}

void LayoutMatchDirect::startGame()
{
    noReactionsText = makeNote("BEJ_NO_REACTIONS");
    noReactionsText->setAlpha(0);
    pausedText = makeNote("BEJ_PAUSED");

    ScalingFont* const font = findFont("author");
    helpText = std::make_unique<graphic::WrappedText>(localizedText("BEJ_HELP_MSG"), font);
    constexpr float letterSize = 13;
    const float scale = font ? letterSize / font->getSize() : 1;
    helpText->setScale(scale);
    // The frame is scaled along with the text, so its size is divided by the scale first. With a
    // font of size 26 the scale is 0.5, and a frame of 652 by 800 appears as 326 by 400.
    helpText->setFrame(-6, 60, 326 / scale, 400 / scale);
    helpText->setColor(48, 38, 25, 255);

    game = gameFlow()->getCurrentGame();
    field.clear();
    // Tables and levels come before load(), which checks the saved elements against the tables and
    // limits the saved level to the number of levels.
    rules.buildTables(*game);
    buildLevels();
    if (!load())
        newGame();
    if (state == HelpView)
        showHelp(false);
    state = Playing;
    // One resume() may not be enough, so it is repeated until no pause is left.
    while (isPaused())
        resume();
    hand.reset();

    if (actions.empty())
        fillField();
    checkMoves();
    sendOpenElementEvent(false);
    sendScoreEvent(false);
}

void LayoutMatchDirect::newGame()
{
    actions.clear();    // what the last game left unfinished
    withheldElements.clear();
    currentLevel = 0;
    score = 0;
    tutorial.setup();
    for (const RozevOrezReaction* reaction : rules.startOver())
    {
        rules.openReactionResults(*reaction);
        sendOpenElementEvent(true);
    }
}

void LayoutMatchDirect::buildLevels()
{
    const int all = static_cast<int>(game->getAvailableElements().size());
    // The fifth entry is not a level to complete: checkProgress() stops there. It repeats the
    // target so that the counter still has one to show after the fourth level.
    levels = {{30, localizedText("BEJ_LVL_01_INFO")},
              {60, localizedText("BEJ_LVL_02_INFO")},
              {100, formatString(localizedText("BEJ_LVL_03_INFO"), all)},
              {all, localizedText("BEJ_LVL_04_INFO")},
              {all, ""}};
}

void LayoutMatchDirect::leaveGame()
{
    // Has to come before the pointer is cleared, as save() does nothing without a game.
    save();
    game = nullptr;    // the next player has others, and the screen may outlive this one
}

// Frames

void LayoutMatchDirect::update(double elapsedMs)
{
    Widget::update(elapsedMs);
    if (!game)
        return;
    // The main game and the HUD go on during a pause, in the help and behind the level box; what
    // follows below stands still.
    game->update(elapsedMs);

    float seconds = static_cast<float>(elapsedMs / 1000);
    hud.update(seconds);
    if (isPaused() || state != Playing)
        return;

    // While this tutorial step is active, the same pair is shown again each time its first tile
    // has come to rest.
    if (tutorial.activeStep() == "startup" && !isFieldBusy())
        if (const RenderedMatch2Element* tile = field.getTile(hintPair.from); tile && tile->areEffectorsFinished())
            showHint(hintPair);

    autosaveCountdown -= seconds;
    if (autosaveCountdown <= 0)
    {
        save();
        autosaveCountdown = autosaveInterval;
    }
    checkProgress();
    reapActions();

    // Only from here on is time slowed, so autosaving keeps to real time. A frame of 0.02 seconds
    // counts as 0.003 for tiles, actions and the hint countdown.
    if (tutorial.slowsGame())
        seconds *= tutorialSpeed;
    // The countdown stands still while the field is busy, so the player gets the full delay to
    // look at a resting field.
    if (!isFieldBusy())
    {
        if (hintCountdown <= 0)
            showRandomHint();
        hintCountdown -= seconds;
    }
    lights.update(seconds);
    field.update(seconds);
    for (const std::unique_ptr<FieldAction>& action : actions)
        action->update(seconds);
    noReactionsText->update(seconds);
}

// Goes on only in a frame in which tiles have landed and none is left falling, so the checks below
// run once for each landing instead of in each frame.
void LayoutMatchDirect::checkProgress()
{
    if (!field.landFallingTiles() || field.isAnythingFalling())
        return;

    // Running actions have left empty cells behind and may put tiles back there. Filling has to
    // wait for them, or other tiles would take those places.
    if (actions.empty())
        fillField();
    checkMoves();
    showStartHint();

    const bool isLastLevel = currentLevel == static_cast<int>(levels.size()) - 1;
    // The refill may have set tiles falling, or checkMoves() may have begun a shuffle. The level
    // is then judged after a later landing.
    if (isLastLevel || isFieldBusy())
        return;
    // Comes before the count, so that an element granted now can already help to reach the target.
    grantVoid();
    if (static_cast<int>(rules.openedElements.size()) >= levels[currentLevel].target)
        startLevelComplete();
}

void LayoutMatchDirect::fillField()
{
    field.applyGravity();
    field.refill();
}

// Works by index because finish() may append to the list, which would invalidate iterators. After
// an erase, i stays where it is, as the next action has moved into that place. With actions A and
// B, when A ends, B moves to index 0, a follow-up of A goes to index 1, and both are still looked
// at in this pass.
void LayoutMatchDirect::reapActions()
{
    bool reaped = false;
    for (size_t i = 0; i < actions.size();)
    {
        if (!actions[i]->isFinished())
        {
            ++i;
            continue;
        }
        // Taken off the list before finish() runs, so the list holds only other actions by then,
        // while this one and its tiles live on to the end of the round.
        const std::unique_ptr<FieldAction> finished = std::move(actions[i]);
        actions.erase(actions.begin() + i);
        finished->finish();    // may start others, which are reached too
        reaped = true;
    }
    // Waits for the last action, as earlier ones may have follow-ups that still need their cells.
    if (reaped && actions.empty())
    {
        hintCountdown = hintDelay;
        fillField();
    }
}

void LayoutMatchDirect::startAction(std::unique_ptr<FieldAction> action)
{
    // An action without anything to wait for has its outcome at once and never enters the list.
    // Its finish() may call startAction() again, so a chain of such actions is worked off within
    // one call.
    if (action->isFinished())
        action->finish();
    else
        actions.push_back(std::move(action));
}

// On a dark ribbon across the glass
static void drawNote(graphic::RenderedText& note)
{
    constexpr float height = 34;
    ofSetColor(13, 20, 53, note.color.a * 0.85f);
    drawScaledRect(glass.x, note.position.y - height / 2, glass.width, height);
    note.draw();
}

void LayoutMatchDirect::drawContent()
{
    constexpr int pausedAlpha = 110;
    ofPushColorFactor(255, 255, 255, isPaused() ? pausedAlpha : 255);
    if (state == Playing)
    {
        // Lights and resting tiles are cut off at the glass. The actions' tiles are drawn after
        // the clip is lifted, so they lie above the others and may cross the frame.
        ofPushClipRect();
        applyLogicalClip(getGlobalTransform().transformRect(glass));
        lights.drawAll();
        field.drawLight();
        for (const std::unique_ptr<FieldAction>& action : actions)
            action->drawLight();
        field.draw();
        ofPopClipRect();
        for (const std::unique_ptr<FieldAction>& action : actions)
            action->draw();
        // The running fade decides whether this note is shown, so clearing its effectors also
        // hides it.
        if (!noReactionsText->areEffectorsFinished())
            drawNote(*noReactionsText);
    }
    else if (state == HelpView)
        helpText->draw();
    hud.drawAll();
    ofPopColorFactor();
    if (isPaused() && state == Playing)
        drawNote(*pausedText);
}

// Discoveries

int LayoutMatchDirect::openReactionResults(const RozevOrezReaction& reaction)
{
    // The count covers new elements only: a reaction whose results are all known gives 0 and asks
    // for no tutorial step.
    const int count = rules.openReactionResults(reaction);
    if (count > 0)
        tutorial.requestStep("new_element");
    sendOpenElementEvent(true);
    return count;
}

void LayoutMatchDirect::grantVoid()
{
    constexpr size_t price = 100;
    if (rules.isOpened("Void") || rules.openedElements.size() < price)
        return;
    rules.open("Void");
    sendOpenElementEvent(true);
}

void LayoutMatchDirect::showReaction(const ofPoint& place)
{
    addReactionLight(lights, hud, place);
}

// Levels

void LayoutMatchDirect::startLevelComplete()
{
    hand.deselect();
    actions.push_back(std::make_unique<ShuffleLevelCompleteFieldAction>(*this));
    // A note from an earlier shuffle may still be fading and would otherwise show over the
    // completed level.
    noReactionsText->clearEffectors();
    noReactionsText->setAlpha(0);
}

void LayoutMatchDirect::showLevelUpBox()
{
    // The order matters: the text belongs to the level just reached, so it is read before
    // advanceLevel(), and saving comes last to store the new level. After the first level its own
    // text is shown and 1 is saved.
    const std::string message = formatString("%s\n\n%s", localizedText("LVL_UP"), levels[currentLevel].text);
    showMessageBoxOfType("/message_box/msg_box_zelt.xml", this, levelUpTag, message, "CONTINUE");
    state = LevelUp;
    advanceLevel();
    save();
}

void LayoutMatchDirect::advanceLevel()
{
    // Stays on the last entry: with five levels, index 4 remains 4.
    currentLevel = std::min(currentLevel + 1, static_cast<int>(levels.size()) - 1);
    sendOpenElementEvent(true);
}

void LayoutMatchDirect::dialogClosed(Dialog*, DialogTag tag)
{
    if (tag == levelUpTag)
        state = Playing;
}

// Hints and shuffles

void LayoutMatchDirect::checkMoves()
{
    // While tiles fall this does nothing; checkProgress() calls it again when they have landed.
    if (!field.isAnythingFalling() && rules.canPlay() && field.findMoves().empty())
        startShuffle();
}

void LayoutMatchDirect::startShuffle()
{
    hand.deselect();
    actions.push_back(std::make_unique<ShuffleClearFieldAction>(*this));
    noReactionsText->clearEffectors();
    noReactionsText->setAlpha(255);
    noReactionsText->addEffector(new graphic::AlphaEffector(1, 2, false, 255, 0));
}

void LayoutMatchDirect::showStartHint()
{
    if (tutorial.wasShown("startup") || isFieldBusy())
        return;
    const std::vector<Move> moves = field.findMoves();
    if (moves.empty())
        return;
    // Kept for update(), which repeats this pair for as long as the step is active.
    hintPair = pickRandom(moves);
    tutorial.requestStep("startup");
    showHint(hintPair);
}

void LayoutMatchDirect::showHint(const Move& pair)
{
    playSoundIfEnabled("hint");
    if (hand.hasSelected(pair.from) || hand.hasSelected(pair.to))
        hand.deselect();
    // Here hintPair is still the previous hint, so the tiles of both hints are brought to rest. It
    // must not be overwritten before this loop.
    for (const Cell& cell : {hintPair.from, hintPair.to, pair.from, pair.to})    // nobody can read two hints at once
        if (!hand.hasSelected(cell))
            field.settleTile(cell);
    hintPair = pair;
    RenderedMatch2Element* const from = field.getTile(pair.from);
    RenderedMatch2Element* const to = field.getTile(pair.to);
    if (from && to)
        hintNudge(*from, *to);
    // Without the restart, update() would give a new hint in each frame. The next one comes after
    // 11 idle seconds.
    hintCountdown = hintDelay + 1;
}

void LayoutMatchDirect::showRandomHint()
{
    const std::vector<Move> moves = field.findMoves();
    if (!moves.empty())
        showHint(pickRandom(moves));
}

// Moves

bool LayoutMatchDirect::pressAt(int x, int y)
{
    hand.press(x, y);
    return !isPaused();
}

bool LayoutMatchDirect::dragTo(int x, int y)
{
    // The hand follows the finger even if no swap is allowed now; only then is the move judged.
    const std::optional<Move> move = hand.drag(x, y);
    if (!move || state != Playing || isPaused() || isFieldBusy())
        return false;
    trySwap(*move);
    return true;
}

bool LayoutMatchDirect::releaseAt(int x, int y)
{
    if (hand.release(x, y) && state == Playing && !isFieldBusy())
        if (const std::optional<Move> move = hand.tap(MatchField::cellFromPoint(x, y)))
            trySwap(*move);
    return true;
}

void LayoutMatchDirect::trySwap(const Move& move)
{
    hand.deselect();
    const RenderedMatch2Element* const pushed = field.getTile(move.from);
    const RenderedMatch2Element* const neighbour = field.getTile(move.to);
    if (!pushed || !neighbour)
        return;

    // Both actions take the tiles in their constructors and plan the movement from where these
    // are, so moving tiles have to be in place before.
    field.snapMovingTiles();
    tutorial.hideStep("startup");
    if (rules.findReaction(pushed->getName(), neighbour->getName()))
    {
        tutorial.hideStep("nomatch");
        startAction(std::make_unique<SuccessfullMatchAction>(*this, move.from, move.to));
    }
    else
        startAction(std::make_unique<UnsuccessfullMatchAction>(*this, move.from, move.to));
}

// Tools

void LayoutMatchDirect::keyPressed(int key)
{
    Widget::keyPressed(key);
    if (key == 'p')
        isPaused() ? resume() : pause();
    else if (key == 'x')
        showRandomHint();
    else if (key == 'z')
        startShuffle();
}

void LayoutMatchDirect::handleHudCommand(const std::string& name)
{
    // Nothing in the HUD answers while the tutorial is active, not even with a click.
    if (tutorial.isActive())
        return;
    playSoundIfEnabled("click");
    if (name == "hint")
        showRandomHint();
    else if (name == "help")
        showHelp(true);
    else if (name == "back" && state == HelpView)
        showHelp(false);
}

void LayoutMatchDirect::showHelp(bool shown)
{
    // Leaving the Playing state is what halts the field, as update() goes no further than the HUD
    // then.
    state = shown ? HelpView : Playing;
    sendEvent(shown ? "e_bj_show_help" : "e_bj_hide_help", this);
}

// What the layout shows

void LayoutMatchDirect::sendOpenElementEvent(bool animated)
{
    sendJsonEvent("e_bj_open_element", this,
                  formatString(R"({"value": [%d, %d], "playAni": %s})", rules.openedElements.size(),
                               levels[currentLevel].target, animated ? "true" : "false"));
}

void LayoutMatchDirect::sendScoreEvent(bool animated)
{
    // A score of 300 is sent as {"value": [300], "playAni": true} when animated.
    sendJsonEvent("e_bj_changed_score", this,
                  formatString(R"({"value": [%d], "playAni": %s})", score, animated ? "true" : "false"));
}

void LayoutMatchDirect::addScore(int points)
{
    score += points;
    reportScore();
}

void LayoutMatchDirect::reportScore()
{
    sendScoreEvent(true);
    sendJsonEvent("event_gamecenter_report_score", this, formatString(R"({"name": "500212", "score": %d})", score));
}

}

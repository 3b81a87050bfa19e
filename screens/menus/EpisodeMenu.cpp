/*
 * Answers the commands "play_episode" and "reset" that come from a menu's tiles. handleCommand()
 * finds the game and either plays at once or calls ask(), which keeps the package in askedPackage
 * until dialogClosed() gets the answer and goes on to playEpisode(), after startOver() if the game
 * is to begin anew. The button "start_over" follows the tiles: it shows while one of them has a
 * playable game, checked on appearing and on each event heard. QuestsMenu and PuzzlesMenu add
 * their own steps after the common willAppear().
 */
#include "screens/menus/EpisodeMenu.h"

#include "core/Application.h"
#include "game/state/GameFlow.h"
#include "screens/menus/EpisodeButton.h"
#include "ui/ChangeWidgetController.h"
#include "ui/JMessageBox.h"
#include "ui/Screens.h"
#include "ui/widgets/JButton.h"

#include <algorithm>
#include <map>

namespace
{
struct Questions
{
    std::string startOver, playAgain;
};

const Questions& getQuestions(const Game& game)
{
    static const std::map<std::string, Questions> questions = {
        {"main", {"MESSAGEBOX_RESET_CONFIRM", "TREE_MAIN_GAME_CLICKED_COMPLETED_EPISODE"}},
        {"quest", {"MESSAGEBOX_RESET_CONFIRM_QUEST", "QUEST_GAME_CLICKED_COMPLETED_EPISODE"}},
        {"puzzle", {"PUZ_MSG_RESET_CONFIRM", "PUZZLE_GAME_CLICKED_COMPLETED_EPISODE"}},
    };
    const auto found = questions.find(game.getGameType());
    // A type without an entry gets the questions for quests.
    return found != questions.end() ? found->second : questions.at("quest");
}

// Where the journey goes on: the part that was played last, or the first one after it that isn't finished.
std::string findJourneyPart()
{
    const GameFlow& flow = *gameFlow();
    std::string package = flow.getPlayEpisodeName();
    // With parts 1 and 2 completed and 1 played last, this stops at 3. When all that follow are
    // completed too, it stays on the last one.
    for (const Game* game = flow.getGame(package); game && game->completed; game = flow.getGame(package))
    {
        const std::string next = flow.packageList.getNext(package);
        if (next.empty())
            break;
        package = next;
    }
    return package;
}
}

void EpisodeMenu::willAppear()
{
    Layout::willAppear();
    answerWhileShown("cur_sublayout");
    hearWhileShown({"e_game_unlocked"});
    offerToStartOver();
}

bool EpisodeMenu::onEvent(const Event&)
{
    offerToStartOver();
    return false;
}

static bool hasOpenGame(const Widget& widget)
{
    const bool isTile = dynamic_cast<const EpisodeButton*>(&widget) != nullptr;
    const Game* const game = isTile ? gameFlow()->getGame(widget.getName()) : nullptr;
    // A tile counts by its own name; other widgets count only through the tiles somewhere below
    // them.
    return (game && game->isPlayable()) ||
           std::ranges::any_of(widget.getChildren(), [](const Widget* child) { return hasOpenGame(*child); });
}

// The button stands beside the tiles, or in the screen whose page this is.
void EpisodeMenu::offerToStartOver()
{
    Widget* button = nullptr;
    // The search widens from this menu to one ancestor after another and ends at the first that
    // finds the button, so a nearer one wins.
    for (Widget* place = this; place && !button; place = place->getParent())
        button = place->findChild("start_over", true);
    if (button)
        button->setVisible(hasOpenGame(*this));
}

bool EpisodeMenu::handleCommand(const std::string& name, const std::vector<std::string>& params)
{
    if (name == "show_reset")
        return dispatchCommand(Command("toggle", {}, "reset")), true;
    // The call is virtual, so a derived menu also repeats its own steps, such as refreshTiles().
    if (name == "refresh")
        return willAppear(), true;
    if (name != "play_episode" && name != "reset")
        return false;

    const std::string package = params.empty() ? "" : params[0] == "main_game" ? findJourneyPart() : params[0];
    const std::string second = params.size() > 1 ? params[1] : "";
    const Game* const game = gameFlow()->getGame(package);
    // An unknown package ends the command without effect, yet it counts as handled.
    if (!game)
        return true;
    if (name == "reset")
        ask(StartOver, params[0], second.empty() ? getQuestions(*game).startOver : second);
    else if (game->isOver())
        ask(PlayAgain, package, getQuestions(*game).playAgain);
    else
        playEpisode(package, second);
    return true;
}

void EpisodeMenu::ask(Question question, const std::string& package, const std::string& text)
{
    // The dialog comes back with only its tag, so the package has to wait here; a later question
    // overwrites it.
    askedPackage = package;
    if (question == StartOver)
        askBeforeDeleting(this, question, text);
    else
        showMessageBox(this, question, text, "MESSAGEBOX_YES", "MESSAGEBOX_NO");
}

void EpisodeMenu::dialogClosed(Dialog* dialog, DialogTag tag)
{
    // As an argument, startOver() finishes before playEpisode() begins, so the game is reset
    // before it is played. Any answer but the left button leaves everything as it is.
    if (getAnswer(dialog) == JMessageBox::LeftButton)
        playEpisode(tag == StartOver ? startOver(askedPackage) : askedPackage, "crossfade");
}

void EpisodeMenu::playEpisode(const std::string& package, const std::string& transition)
{
    Application::instance()->handleCommand("play_episode", {package, transition, "1"});
}

std::string EpisodeMenu::startOver(const std::string& package)
{
    gameFlow()->resetGame(package);
    return package;
}

// Quests and puzzles

// The one before the first quest that is open and hasn't been played yet; "" when there is none.
static std::string findNextScene()
{
    const GameFlow& flow = *gameFlow();
    // Packages that are locked, completed or without a pending "show_teaser" are passed over; the
    // first pending one in list order gives its first parameter.
    for (const std::string& package : flow.packageList.getPackageNames())
        if (const Game* const game = flow.getGame(package); game && game->isPlayable() && !game->completed)
            for (const auto& [id, condition] : game->getEpisode()->conditions)
                for (const Command& action : condition->actions)
                    if (action.name == "show_teaser" && !action.done && !action.params.empty())
                        return action.params[0];
    return "";
}

void QuestsMenu::willAppear()
{
    EpisodeMenu::willAppear();
    gameFlow()->clearNewFlag("quest");
    ChangeWidgetController* const navigation = getNavigation();
    if (const std::string scene = findNextScene(); !scene.empty() && navigation)
        navigation->preloadLayout(scene);    // it has many pictures
}

void PuzzlesMenu::willAppear()
{
    EpisodeMenu::willAppear();
    refreshTiles();
    gameFlow()->clearNewFlag("puzzle");
}

void PuzzlesMenu::refreshTiles()
{
    const Widget* const puzzles = findChild("puzzles", true);
    if (!puzzles)
        return;
    for (Widget* tile : puzzles->getChildren())
    {
        // A child whose property names no known game keeps its looks.
        const Game* const game = gameFlow()->getGame(getPropertyOr(tile, "game", ""));
        if (!game)
            continue;
        tile->setChildVisible("ready", game->completed);
        if (auto* const play = tile->findChildOf<JButton>("play"))
            play->setState(game->completed ? "ready" : "");
    }
}

/*
 * Ties the product's models to events and a timer. start() subscribes to the events, builds the
 * tutorials and schedules the timer that feeds them, while stop() unsubscribes, cancels the timer
 * and saves. In between, onEvent() passes reactions and resets on to the planet and the missions.
 * Rating takes two steps joined by ratingBoxesDue: suggestRating() counts a prompt as due after a
 * reaction, and showRatingBoxes() opens it at a widget change, once no reaction is shown any more.
 */
#include "product/QuorvaneGame.h"

#include "core/Application.h"
#include "core/Config.h"
#include "core/JsonDocument.h"
#include "core/SchedulerTime.h"
#include "game/ReactionMessage.h"
#include "game/state/GameFlow.h"
#include "hog/menu/HOGTutorial.h"
#include "hog/menu/HOGUnlockGameWidget.h"
#include "planet/screen/PlanetTutorial.h"
#include "product/MessageBoxRateNew.h"
#include "ui/Screens.h"

// Defined here and not in the header, which only forward declares the widget and box types that
// the unique_ptr members must be able to delete.
QuorvaneGame::QuorvaneGame() = default;
QuorvaneGame::~QuorvaneGame() = default;

void QuorvaneGame::start()
{
    // A code of 0 means that autoplay cannot be started by code.
    if (const uint32_t code = config().getInt("autoplay_code"); code != 0)
        Application::instance()->addCodeAction(Application::packCode(code), [this] { autoplay.begin(); });
    for (const char* event :
         {"event_element_reaction", "event_element_opened", "event_game_reset", "event_widget_did_change"})
        EventDispatcher::instance().subscribe(event, this);

    hogUnlockWidget = std::make_unique<HOGUnlockGameWidget>();
    hogUnlockWidget->init();

    tutorials.addTutorial(std::make_unique<HOGTutorial01>());
    tutorials.addTutorial(std::make_unique<HOGTutorial02>());
    tutorials.addTutorial(std::make_unique<PlanetTutorial01>());
    tutorials.addTutorial(std::make_unique<PlanetTutorial02>());
    tutorials.addTutorial(std::make_unique<PlanetTutorial03>());
    tutorials.load();
    reload();
    addToReloadList(this);
    getScheduler()->schedule(this, 1 / 30.0f, -1);
}

void QuorvaneGame::stop()
{
    EventDispatcher::instance().unsubscribeAll(this);
    getScheduler()->cancel(this);
    // Saving has to come before clear(), which leaves no tutorials to save.
    tutorials.save();
    tutorials.clear();
    hogUnlockWidget.reset();
    hiddenGames.save();
}

void QuorvaneGame::reload()
{
    missionDelegate.addFirstMissions();
    missionDelegate.adoptMissions();
}

bool QuorvaneGame::hasPlanetNews() const
{
    return planet.findNews() || missions.findCompletedMission();
}

bool QuorvaneGame::onEvent(const Event& event)
{
    if (event.name == "event_element_reaction")
    {
        // Only reactions in the main game touch planet and missions, but suggestRating() below
        // runs after a reaction in any game.
        if (const Game* const game = gameFlow()->getCurrentGame(); game && game->isMainGame())
        {
            planet.refreshOpened(true);
            missions.onReaction();
        }
        suggestRating();
    }
    else if (event.name == "event_game_reset")
        planet.onGameReset(event.sender.as<Game>());
    else if (event.name == "event_element_opened")
    {
        if (!isReloading())    // or the former player's pictures would be saved as this one's
            hiddenGames.checkUnlocks();
    }
    else
    {
        if (getCurrentLayout())
            tutorials.checkTutorials(getCurrentLayoutName());
        if (!isReactionShown())
            showRatingBoxes();
    }
    return false;
}

void QuorvaneGame::onTimer(double elapsedMs)
{
    tutorials.notifyTutorials(elapsedMs);
}

// The settings list how many elements the player has found when it is time to ask.
void QuorvaneGame::suggestRating()
{
    const char* const allowed = "config_should_suggest_rate_and_review";
    const std::string moments = config().getString("config_when_suggest_rate_and_review");
    // Without a list the permission itself is switched off in the settings.
    if (moments.empty())
        return config().setBool(allowed, false);

    const int count = gameFlow()->getMainGameProgress().mainGame;
    // A reaction that opens nothing new leaves the count as it was. With 10 in the list, the first
    // reaction at 10 makes a box due, and the next one at 10 stops here.
    if (count == lastRatePromptCount || !config().getBool(allowed))
        return;
    const JsonDocument list(moments);
    for (const JsonNodeRef moment : list.root().children())
    {
        if (moment.asInt() != count)
            continue;
        lastRatePromptCount = count;
        ++ratingBoxesDue;
    }
}

void QuorvaneGame::showRatingBoxes()
{
    for (; ratingBoxesDue > 0; --ratingBoxesDue)
    {
        // The loop still counts down on continue, so a prompt that cannot be answered is dropped
        // and not kept for later.
        if (!MessageBoxRateNew::canBeAnswered())
            continue;
        ratingBoxes.push_back(std::make_unique<MessageBoxRateNew>());
        fillMessageBox(ratingBoxes.back().get(), nullptr, 0, "", "", "");
    }
}

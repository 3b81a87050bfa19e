#pragma once

#include "core/EventDispatcher.h"
#include "core/IReload.h"
#include "core/SchedulerTime.h"
#include "game/IQuorvGame.h"
#include "hog/model/HOGGameMng.h"
#include "planet/model/PlanetLogic.h"
#include "planet/model/PlanetMissionMng.h"
#include "product/HOGMissDelegate.h"
#include "product/qvAutoPlayGame.h"
#include "progression/tutorials/TurorialMng.h"

#include <memory>
#include <vector>

class HOGUnlockGameWidget;
class MessageBoxRateNew;

// What this game does beside the rules that all games share: it can play itself, has tutorials for some of its screens,
// and now and then it asks how the player likes it.
class QuorvaneGame : public IQuorvGame, public EventListener, public TimerListener, public IReload
{
public:
    QuorvaneGame();
    ~QuorvaneGame() override;
    void start() override;
    void stop() override;
    void scheduleNotifications() override {}
    bool hasPlanetNews() const override;
    bool isOtherNewsWaiting() const override { return hiddenGames.isFirstGameUnseen(); }
    void reload() override;
    bool onEvent(const Event& event) override;
    void onTimer(double elapsedMs) override;

private:
    void suggestRating();
    void showRatingBoxes();

    HOGGameMng hiddenGames;
    TurorialMng tutorials;
    PlanetLogic planet;
    PlanetMissionMng missions;
    qvAutoPlayGame autoplay;
    int lastRatePromptCount = 0;    // of opened elements
    int ratingBoxesDue = 0;
    std::vector<std::unique_ptr<MessageBoxRateNew>> ratingBoxes;
    std::unique_ptr<HOGUnlockGameWidget> hogUnlockWidget;
    HOGMissDelegate missionDelegate;
};

#pragma once

#include "core/EventDispatcher.h"
#include "core/IReload.h"
#include "core/IUpdatable.h"
#include "core/Published.h"
#include "game/OpenedElementsManager.h"
#include "game/data/GamePackageList.h"
#include "game/state/Game.h"
#include "game/state/Light.h"

#include <map>
#include <memory>
#include <set>
#include <string>
#include <vector>

// All games of the player, which of them is played now, and the script of its episode.
class GameFlow : public IUpdatable, public IReload, public EventListener
{
public:
    struct ElementCounts
    {
        int opened = 0;
        int available = 0;
    };
    struct MainGameProgress
    {
        int mainGame = 0;    // opened elements
        int quests = 0;
        int puzzles = 0;
    };

    GameFlow();

    void init();
    void clear();
    void reload() override;
    void update(double elapsedMs) override;    // by the screens that show play
    bool onEvent(const Event& event) override;

    Game* getGame(const std::string& package) const;    // null for "" and unknown names
    Game* getCurrentGame() const { return getGame(currentGameName); }
    const std::string& getCurrentGameName() const { return currentGameName; }
    void setCurrentGame(const std::string& package);
    void resetGame(const std::string& package);    // and those after it that are marked so
    Game* unlockGame(const std::string& package, bool silent = false);

    bool makeReaction(const ReactionSource& source, const ReactionResult& result);    // always false
    bool areAllReactionsMade(const std::string& element = "") const;    // in the main games; "": of all elements

    LogicReactionInfo findHintReaction();
    void useHint(int number);    // 1, 2 or 3

    std::string getPlayEpisodeName() const;    // the package to go on with
    void setPlayEpisodeName(const std::string& package);
    std::set<std::string> getUnlockedPackages() const;

    // Different elements of the main games; what was opened in packages after `lastPackage` does not count.
    ElementCounts countOpenedElements(const std::string& lastPackage = "", bool withStart = true) const;
    ElementCounts getQuestProgress() const;
    ElementCounts getPuzzleProgress() const;
    MainGameProgress getMainGameProgress() const;

    void clearNewFlag(const std::string& gameType);
    void applyKidsSafeOption();    // no game is current afterwards
    bool isHiddenByKidsSafe(const std::string& package) const;

    // The script of the current episode
    void runEpisodeScript();
    void completePendingCommand();                                         // the screen has changed
    const std::string& getScriptLayout() const { return scriptLayout; }    // where the script wants to go
    const std::string& getScriptLayoutParam() const { return scriptLayoutParam; }
    bool isLayoutRequested() const { return pendingAction != nullptr; }
    bool isTeaserRequested() const;    // the scene called getScriptLayoutParam(), which waits until play is opened

    void rewardEpisode();                                          // mana for its end
    bool unlockGhostElement(const std::string& name, int cost);    // for mana; offers the shop when there is too little
    void showNextLocation();
    void processShowLocation();

    GamePackageList packageList;
    OpenedElementsManager openedElements;
    LightDisplay lightDisplay;
    bool groupOpened = false;    // by the latest reaction; for the playing screens

private:
    void createGame(const std::string& package);
    void unlockAfterFinished();
    void announceUnlocked(const LogicEpisode& episode);
    void withdrawAnnouncement(const LogicEpisode& episode);
    void runScriptOf(Game& game);
    void executeCommand(Game& game, Command& action);
    void requestLayout(const std::string& layout, const std::string& parameter, Command& action);
    ElementCounts countElementsOfType(const std::string& gameType) const;

    std::map<std::string, std::unique_ptr<Game>> games;
    std::string currentGameName;
    Pentagram lightTimer;
    std::string scriptLayout;
    std::string scriptLayoutParam;
    bool isScriptRunning = false;
    Command* pendingAction = nullptr;    // waits for a change of the screen
    Published<GameFlow> published{this};
};

int hintCommodityCount(int number);
bool isFinalMarkingActive();
bool isNonPairedMarkingActive();

inline GameFlow* gameFlow()
{
    return Published<GameFlow>::get();
}

#pragma once

#include "core/EventDispatcher.h"
#include "core/IReload.h"
#include "core/IUpdatable.h"
#include "core/Published.h"
#include "game/OpenedElementsManager.h"
#include "game/data/GamePackageList.h"
#include "game/state/EpisodeScript.h"
#include "game/state/Game.h"
#include "game/state/GameGoods.h"
#include "game/state/Light.h"
#include "ui/widgets/PlayedGame.h"

#include <map>
#include <memory>
#include <set>
#include <string>
#include <vector>

// All games of the player, and which of them is played now.
class GameFlow : public IUpdatable, public IReload, public EventListener, public PlayedGame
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
    void update(double elapsedMs) override;    // while play time runs
    bool onEvent(const Event& event) override;

    Game* getGame(const std::string& package) const;    // null for "" and unknown names
    Game* getCurrentGame() const { return getGame(currentGameName); }
    std::string getProperty(const std::string& name, const std::string& fallback) const override;    // of this one
    const std::string& getCurrentGameName() const { return currentGameName; }
    void setCurrentGame(const std::string& package);
    void resetGame(const std::string& package);    // and those after it that are marked so
    Game* unlockGame(const std::string& package, bool silent = false);

    bool makeReaction(const ReactionSource& source, const ReactionResult& result);    // always false
    bool areAllReactionsMade(const std::string& element = "") const;    // in the main games; "": of all elements

    LogicReactionInfo findHintReaction();

    std::string getPlayEpisodeName() const;    // the package to go on with
    Game* getGameOnTable() const;    // the current one; after the start and the little games that to go on with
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

    GamePackageList packageList;
    OpenedElementsManager openedElements;
    EpisodeScript script{*this};
    GameGoods goods{*this};
    LightDisplay lightDisplay;
    bool groupOpened = false;    // by the latest reaction; for the playing screens

private:
    void createGame(const std::string& package);
    void unlockAfterFinished();
    ElementCounts countElementsOfType(const std::string& gameType) const;

    std::map<std::string, std::unique_ptr<Game>> games;
    std::string currentGameName;
    Pentagram lightTimer;
    Published<GameFlow> published{this};
};

inline GameFlow* gameFlow()
{
    return Published<GameFlow>::get();
}

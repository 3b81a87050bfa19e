#include "game/state/GameFlow.h"

#include "core/Config.h"
#include "core/Log.h"
#include "core/Paths.h"
#include "core/Strings.h"
#include "game/state/Announcements.h"
#include "ui/LayoutManager.h"

#include <algorithm>
#include <string_view>

namespace
{
const std::string playEpisode = "initgame_params_episode_name";

bool isSet(const PropertyContainer& properties, const std::string& key)
{
    return ofToInt(getPropertyOr(&properties, key, "")) != 0;
}

using Names = std::set<std::string_view>;

void addNames(Names& names, const Game::ElementMap& elements, const std::set<std::string>& except)
{
    for (const auto& [name, element] : elements)
    {
        if (!except.contains(name))
            names.insert(name);
    }
}
}

GameFlow::GameFlow()
{
    addToReloadList(this);
    EventDispatcher::instance().subscribe("pentagram_power_changed", this);
}

void GameFlow::init()
{
    startLightTimer(lightTimer);
    openedElements.start();
    packageList.load(getDataPath("data/quorvane.xml"));
    for (const std::string& package : packageList.getPackageNames())
        createGame(package);
    applyKidsSafeOption();
    unlockAfterFinished();
    openedElements.save();
    lightDisplay.start();
}

void GameFlow::createGame(const std::string& package)
{
    LogicEpisode* episode = packageList.getEpisode(package);
    std::unique_ptr<Game> game = createObject<Game>(episode->gameType);
    if (!game)
        game = std::make_unique<Game>();

    game->init(episode);
    if (!episode->saveName.empty())
        game->savePath = getSavePath(episode->saveName);
    Game& created = *(games[package] = std::move(game));
    created.reset(Game::LoadSave);
    if (created.isStarted())
        created.unlock();
}

// What a finished game opens stays open, also when the game was finished before its episode named it.
void GameFlow::unlockAfterFinished()
{
    for (const auto& [package, game] : games)
    {
        const ConditionSet& conditions = game->getEpisode()->conditions;
        const auto finish = conditions.find("check_finish");
        if (!game->completed || finish == conditions.end())
            continue;

        for (const Command& action : finish->second->actions)
        {
            Game* next = action.name == "unlock" && !action.params.empty() ? getGame(action.params[0]) : nullptr;
            if (next && !next->isPlayable())
                next->unlock();
        }
    }
}

void GameFlow::clear()
{
    games.clear();
    openedElements.clear();
    packageList.clear();
    currentGameName.clear();
    script.clear();
    if (LayoutManager* layouts = getLayoutManager())
        layouts->purgeUnusedLayouts();
}

void GameFlow::reload()
{
    if (games.empty())
        return;    // not started yet
    clear();
    init();
}

void GameFlow::update(double elapsedMs)
{
    lightDisplay.update(elapsedMs);
    openedElements.save();
    if (Game* game = getCurrentGame())
        game->update(elapsedMs);
    script.run();
}

bool GameFlow::onEvent(const Event& event)
{
    if (event.name == "pentagram_power_changed")
        lightDisplay.followPower();
    return false;
}

// Games

Game* GameFlow::getGame(const std::string& package) const
{
    const auto game = games.find(package);
    return game == games.end() ? nullptr : game->second.get();
}

std::string GameFlow::getProperty(const std::string& name, const std::string& fallback) const
{
    return getPropertyOr(getCurrentGame(), name, fallback);
}

void GameFlow::setCurrentGame(const std::string& package)
{
    Game* game = getGame(package);
    if (!game)
    {
        ofLog(OF_WARNING, "%s: there is no package \"%s\" to play", packageList.path, package);
        return;
    }

    if (package != currentGameName)
    {
        currentGameName = package;
        game->reset(Game::LoadSave);
        if (game->isMainGame())
            setPlayEpisodeName(package);
        withdrawAnnouncement(*game->getEpisode());
        openedElements.save();
    }
    script.run();
}

void GameFlow::resetGame(const std::string& package)
{
    Game* game = getGame(package);
    if (!game)
        return;
    game->reset(Game::StartOver);
    if (game->getEpisode()->resetNext)
        resetGame(packageList.getNext(package));
}

Game* GameFlow::unlockGame(const std::string& package, bool silent)
{
    Game* game = getGame(package);
    if (!game || game->isPlayable())
        return game;

    game->unlock();
    if (!isSet(*game, "sendUnlockNotification"))
    {
        game->set("sendUnlockNotification", "1");
        game->save();
        if (!silent)
            announceUnlocked(*game->getEpisode());
    }
    openedElements.save();
    return game;
}

std::set<std::string> GameFlow::getUnlockedPackages() const
{
    std::set<std::string> packages;
    for (const auto& [package, game] : games)
    {
        if (game->isPlayable())
            packages.insert(package);
    }
    return packages;
}

std::string GameFlow::getPlayEpisodeName() const
{
    const std::string chosen = getPropertyOr(getGame(packageList.mainPackage), playEpisode, "");
    for (const std::string& package : {chosen, config().getString(playEpisode)})
    {
        if (getGame(package))
            return package;
    }

    const std::vector<std::string> chain = packageList.getChain(packageList.mainPackage, true);
    const auto isOpen = [this](const std::string& package)
    { return !getGame(package) || !getGame(package)->completed; };
    const auto open = std::ranges::find_if(chain, isOpen);
    return open != chain.end() ? *open : chain.empty() ? "" : chain.back();
}

Game* GameFlow::getGameOnTable() const
{
    Game* const current = getCurrentGame();
    const std::string type = current ? current->getEpisodeType() : "";
    return type == "main" || type == "quest" || type == "puzzle" ? current : getGame(getPlayEpisodeName());
}

void GameFlow::setPlayEpisodeName(const std::string& package)
{
    if (Game* mainGame = getGame(packageList.mainPackage))
    {
        mainGame->set(playEpisode, package);
        mainGame->save();
    }
}

void GameFlow::clearNewFlag(const std::string& gameType)
{
    bool hasChanged = false;
    for (const auto& [package, game] : games)
    {
        if (gameType.empty() || game->getEpisodeType() != gameType || !isSet(*game, "new"))
            continue;
        game->set("new", "0");
        game->save();
        hasChanged = true;
    }
    if (hasChanged)
        sendEvent("e_change_flag_new", this);
}

void GameFlow::applyKidsSafeOption()
{
    for (const auto& [package, game] : games)
        game->setAdultFilter(config().getBool("options_kids_safe"));
    currentGameName.clear();
    script.clear();
    openedElements.refreshVisible();
}

bool GameFlow::isHiddenByKidsSafe(const std::string& package) const
{
    const Game* game = getGame(package);
    return game && config().getBool("options_kids_safe") && isSet(*game->getEpisode(), "adult");
}

// Reactions

bool GameFlow::makeReaction(const ReactionSource& source, const ReactionResult& result)
{
    Game* game = getCurrentGame();
    if (!game)
        return false;

    game->setLightShortage(!game->canMakeReaction());
    if (game->isMainGame() && getLightType() != 3)
        setLightPower(getLightPower() - std::min(getLightPower(), lightCostOfResults(result)));
    game->makeReaction(source);
    return false;
}

bool GameFlow::areAllReactionsMade(const std::string& element) const
{
    std::vector<const Game*> chain;
    for (const std::string& package : packageList.getChain(packageList.mainPackage, true))
        chain.push_back(getGame(package));

    const auto isMade = [&](const LogicReactionInfo& reaction)
    {
        return (!element.empty() && !reaction.source.names.contains(element)) ||
               std::ranges::any_of(chain, [&](const Game* game) { return game->getMadeCount(reaction.source) > 0; });
    };
    return std::ranges::all_of(chain,
                               [&](const Game* game) { return std::ranges::all_of(game->getReactionTable(), isMade); });
}

LogicReactionInfo GameFlow::findHintReaction()
{
    Game* game = getCurrentGame();
    return game ? game->findHintReaction() : LogicReactionInfo();
}

// Progress

GameFlow::ElementCounts GameFlow::countOpenedElements(const std::string& lastPackage, bool withStart) const
{
    static const std::set<std::string> none;
    Names opened, available;
    bool hasPassedLast = false;
    for (const std::string& package : packageList.getChain(packageList.mainPackage, true))
    {
        const Game* game = getGame(package);
        if (!game)
            continue;    // the games are still being made
        const std::set<std::string>& except = withStart ? none : game->getEpisode()->startElements;
        if (game->isPlayable() && !hasPassedLast)
            addNames(opened, game->getOpenedElements(), except);
        addNames(available, game->getAvailableElements(), except);
        hasPassedLast = hasPassedLast || package == lastPackage;
    }
    return {static_cast<int>(opened.size()), static_cast<int>(available.size())};
}

GameFlow::ElementCounts GameFlow::countElementsOfType(const std::string& gameType) const
{
    Names opened, available;
    for (const auto& [package, game] : games)
    {
        if (game->getEpisode()->gameType != gameType)
            continue;
        if (game->isPlayable())
            addNames(opened, game->getOpenedElements(), {});
        addNames(available, game->getAvailableElements(), {});
    }
    return {static_cast<int>(opened.size()), static_cast<int>(available.size())};
}

GameFlow::ElementCounts GameFlow::getQuestProgress() const
{
    return countElementsOfType("quest");
}

GameFlow::ElementCounts GameFlow::getPuzzleProgress() const
{
    return countElementsOfType("puzzle");
}

GameFlow::MainGameProgress GameFlow::getMainGameProgress() const
{
    return {countOpenedElements().opened, getQuestProgress().opened, getPuzzleProgress().opened};
}

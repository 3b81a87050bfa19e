// What buttons and conditions in layout files can ask of the application itself.
#include "app/GameApplication.h"
#include "core/Device.h"
#include "core/Log.h"
#include "core/Strings.h"
#include "game/data/LogicEpisode.h"
#include "game/state/Game.h"
#include "game/state/GameFlow.h"

namespace
{
std::vector<std::string> readNames(const std::string& text)
{
    return splitString(text, ",;", true);
}

const char* const firstShowPlanet = "firstShowPlanet";
}

// Some episodes begin on the planet, which then leads on to the groups.
void GameApplication::queueFirstShowPlanet(const std::string& package)
{
    const Game* const game = gameFlow() ? gameFlow()->getGame(package) : nullptr;
    if (!game || !game->getEpisode()->has(firstShowPlanet))
        return;
    managers->messages.clearMessages(firstShowPlanet);
    managers->messages.addMessage(firstShowPlanet, "1");
}

void GameApplication::addBasicCommands()
{
    using Parameters = const CommandParameters&;
    addCommand("layout",
               [this](Parameters p)
               {
                   if (p[0] == "Groups" && !managers->messages.getMessage(firstShowPlanet).empty())
                   {
                       managers->messages.addMessage("planetGoTo",
                                                     R"({"layout": "Groups", "anim": "crossfade_planet"})");
                       changeLayout("Planet", "crossfade");
                   }
                   else
                       changeLayout(p[0], p[1]);
                   if (gameFlow() && !gameFlow()->script.isTeaserRequested())
                       gameFlow()->script.completePendingCommand();
               });
    addCommand("back_to_layout",
               [this](Parameters p) { managers->screens.navigation.backToLayout(readNames(p[0]), p[1]); });
    addCommand("layout_pop_to",
               [this](Parameters p)
               {
                   if (!p[0].empty())
                       managers->screens.navigation.popTo(readNames(p[0]));
               });
    addCommand("preload", [this](Parameters p) { managers->screens.navigation.preloadLayout(p[0]); });
    addCommand("exit", [this](Parameters) { confirmExitGame(); });
    addCommand("main_menu_play",
               [this](Parameters)
               {
                   // The first time there is nothing to choose from.
                   const char* const hasPlayed = "main_menu_played";
                   if (managers->config.getBool("showed_intro") || managers->config.getBool(hasPlayed))
                       return changeLayout("PlayMenu", "crossfade");
                   managers->config.setBool(hasPlayed, true);
                   handleCommand("play_episode", {"main_game", "crossfade"});
               });
    addCommand("review", [this](Parameters) { sendTextEvent("event_check_achievement", this, "Reviewer"); });
    addCommand("rate_game",
               [this](Parameters)
               {
                   sendEvent("event_review_click", this);
                   Device::instance()->openURL(Device::instance()->getLink("review"));
                   handleCommand("review", {""});
               });
    addCommand("url", [](Parameters p) { Device::instance()->openURL(Device::instance()->getLink(p[0])); });
    addCommand("add_message", [this](Parameters p) { managers->messages.addMessage(p[0], p[1]); });
    addCommand("send_banner_stat", [this](Parameters p) { sendTextEvent("event_banner_click", this, p[0]); });
    addCommand("send_univers_banner_stat",
               [this](Parameters p) { sendTextEvent("event_universe_banner_click", this, p[0]); });
}

void GameApplication::addPlayCommands()
{
    using Parameters = const CommandParameters&;
    addCommand("select_episode", [this](Parameters p) { gameFlow()->setCurrentGame(p[0]); });
    addCommand("play_episode", [this](Parameters p) { playEpisode(p[0], p[1], p[2] == "1"); });
    addCommand("game_layout", [this](Parameters p) { openGameScreen(p[0]); });
    addCommand("next_quest", [this](Parameters p) { playNextQuest(p[0]); });
}

void GameApplication::playEpisode(const std::string& package, const std::string& transition, bool evenIfClosed)
{
    GameFlow& flow = *gameFlow();
    const std::string name = package == "main_game" ? flow.getPlayEpisodeName() : package;
    flow.setCurrentGame(name);
    Game* game = flow.getGame(name);
    if (!game)
        return;

    game->unlock();
    if (evenIfClosed && !game->canOpen)
    {
        game->canOpen = true;
        game->save();    // and open it stays
    }
    if (game->completed || game->canBeOpened())
        return openGameScreen(transition);
    managers->messages.addMessage("show_a_msg", name);
    openMenuPage("MainGameMenu", transition);
}

// The first that is open and waits for its end. Without one the player chooses.
void GameApplication::playNextQuest(const std::string& transition)
{
    const GameFlow& flow = *gameFlow();
    for (const std::string& package : flow.packageList.getPackageNames())
        if (const Game* const game = flow.getGame(package);
            game && game->isQuest() && game->isPlayable() && !game->completed)
            return playEpisode(package, transition, false);
    openMenuPage("QuestsMenu", transition);
}

// A page of the menu where there is room for two, else a screen.
void GameApplication::openMenuPage(const std::string& page, const std::string& transition)
{
    if (!managers->screens.layouts.isLandscape())
        return changeLayout(page, transition);
    managers->messages.addMessage("PLAY_MENU_RIGHT", page);
    changeLayout("PlayMenu", transition);
}

// The one that the episode's script asks for: usually the playfield, the first time a scene before it.
void GameApplication::openGameScreen(const std::string& transition)
{
    GameFlow& flow = *gameFlow();
    std::string layout = flow.script.isTeaserRequested() ? flow.script.getLayoutParam() : flow.script.getLayout();
    if (layout.empty())
        layout = "MainMenu";
    if (!managers->screens.layouts.isKnown(layout))
    {
        ofLog(OF_WARNING, "%s: its script asks for screen %s, which there is not", flow.getCurrentGameName(), layout);
        layout = "Groups";    // play goes on
    }
    if (layout == getCurrentLayoutName())
        managers->screens.navigation.reopen();    // from one episode to the next
    const Game* const game = flow.getCurrentGame();
    const std::string type = game && !flow.script.isTeaserRequested() ? game->getEpisodeType() : "";
    handleCommand("layout", {layout, transition});
    flow.script.completePendingCommand();
    if (type == "quest" || type == "puzzle")
        sendEvent("event_" + type + "_open", this);
}

void GameApplication::addCommand(const std::string& name, CommandAction action)
{
    commands[name] = std::move(action);
}

bool GameApplication::handleCommand(const std::string& name, const std::vector<std::string>& parameters)
{
    const auto command = commands.find(name);
    if (command == commands.end())
        return false;
    command->second(CommandParameters(parameters));
    return true;
}

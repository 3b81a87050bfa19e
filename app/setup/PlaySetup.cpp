// What the screens of play need: the pictures of elements and groups, and the ways into a game.
#include "app/GameApplication.h"
#include "core/FormatTime.h"
#include "core/LocalizedText.h"
#include "core/Strings.h"
#include "game/ElementImagesManager2.h"
#include "game/IQuorvGame.h"
#include "game/state/GameFlow.h"
#include "game/widgets/GroupImagesManager.h"

void GameApplication::loadElementPictures()
{
    std::map<std::string, LogicElementInfo> elements;
    for (const auto& [package, episode] : managers->gameFlow->packageList.episodes)
        elements.insert(episode->elementTable.elements.begin(), episode->elementTable.elements.end());

    managers->elementImages = managers->keep(std::make_unique<ElementImagesManager2>());
    managers->elementImages->loadStyles();
    managers->elementImages->load(getImagePath("elements/elements.xml"), elements);
}

void GameApplication::loadGroupPictures()
{
    managers->groupImages = managers->keep(std::make_unique<GroupImagesManager>());
    managers->groupImages->loadImages(getImagePath("groups/groups.xml"));
}

void GameApplication::startProduct()
{
    std::unique_ptr<IQuorvGame> product = createObject<IQuorvGame>("current_game");
    if (!product)
        return;
    managers->gameObject = managers->keep(std::move(product));
    managers->gameObject->start();
    managers->gameObject->configure(&managers->config);
}

void GameApplication::addPlayCommands()
{
    using Parameters = const CommandParameters&;
    addCommand("select_episode", [this](Parameters p) { managers->gameFlow->setCurrentGame(p[0]); });
    addCommand("play_episode", [this](Parameters p) { playEpisode(p[0], p[1], p[2] == "1"); });
    addCommand("game_layout", [this](Parameters p) { openGameScreen(p[0]); });
    addCommand("msg_box",
               [this](Parameters p)
               {
                   if (p[0] == "no_enough_light")
                       showMessageBox(nullptr, 0,
                                      formatString(localizedText("NO_LIGHT_LEFT"), formatTime(getLightWaitTime())),
                                      "DISMISS");
               });
}

void GameApplication::playEpisode(const std::string& package, const std::string& transition, bool evenIfClosed)
{
    GameFlow& flow = *managers->gameFlow;
    const std::string name = package == "main_game" ? flow.getPlayEpisodeName() : package;
    flow.setCurrentGame(name);
    Game* game = flow.getGame(name);
    if (!game)
        return;

    game->unlock();
    if (game->completed || game->canBeOpened() || evenIfClosed)
        return openGameScreen(transition);
    managers->messages.addMessage("show_a_msg", name);
    managers->messages.addMessage("PLAY_MENU_RIGHT", "MainGameMenu");
    changeLayout("PlayMenu", transition);
}

// The one that the episode's script asks for: usually the playfield.
void GameApplication::openGameScreen(const std::string& transition)
{
    const std::string layout = managers->gameFlow->getScriptLayout();
    if (layout == getCurrentLayoutName())
        managers->navigation.reopen();    // from one episode to the next
    handleCommand("layout", {layout.empty() ? "MainMenu" : layout, transition});
}

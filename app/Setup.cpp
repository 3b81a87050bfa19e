// The start of the game: what runs it is made here, in the order in which one needs the other.
#include "app/GameApplication.h"
#include "app/setup/Areas.h"
#include "core/Clock.h"
#include "core/Device.h"
#include "core/Services.h"
#include "core/Strings.h"
#include "framework/ScreenMetrics.h"
#include "game/ElementImagesManager2.h"
#include "game/IQuorvGame.h"
#include "game/conversion/SaveConverter.h"
#include "game/profiles/ProfileList.h"
#include "game/state/GameFlow.h"
#include "game/widgets/GroupImagesManager.h"
#include "goods/CommodityManager.h"
#include "goods/NotificationMng.h"
#include "online/cloud/SavePacker.h"
#include "progression/achievements/AchievementsMng.h"
#include "progression/artifacts/ArtifactMng.h"

#include <algorithm>
#include <utility>

static constexpr size_t pictureBudget = 20'000'000;    // bytes; a usual screen shows half of it, the planet all

// Devices with little memory are listed one a line.
static bool isListed(const std::string& device, const std::string& path)
{
    std::string text;
    Device::instance()->readFile(path, text);
    const std::vector<std::string> lines = splitString(text, "\r\n", true);
    return std::find(lines.begin(), lines.end(), device) != lines.end();
}

void GameApplication::setupStage1(WindowSize window)
{
    updateTime = systemSeconds();
    loadServices(getDataPath("data/services.txt"));
    loadPlayer();

    shape = loadScreenShape(getDataPath("fallback.xml"), window);
    ScreenMetrics& metrics = managers->metrics;
    metrics.designWidth = shape.design.width;
    metrics.designHeight = shape.design.height;
    metrics.fit(window.width, window.height);
    managers->screens.rootWidget.setRect(metrics.getDesignRect());

    const bool shrinkImages = isListed(Device::instance()->getDeviceDesc(), getDataPath("shrink_images_devices.txt"));
    managers->images.setResolutions(shape.resolutions, shrinkImages);
    managers->images.setBudget(pictureBudget);
    managers->fonts.load(getDataPath("fontconfig.xml"));
    managers->screens.layouts.loadLayouts("layouts.xml");
}

void GameApplication::loadPlayer()
{
    managers->keep(std::make_unique<ProfileList>())->load();    // first, as it says where the player's settings are
    savesWereReplaced = finishUnpacking();
    managers->config.needsSaveConversion = needsSaveConversion;
    managers->config.load();
    applyPlayerSettings();
}

void GameApplication::setupStage2()
{
    addSetupStep([this] { loadLanguage(); });
    addSetupStep([this] { loadQuotes(); });
    addSetupStep([this] { managers->fonts.rebuild(Localization::instance()->getCurrentLanguage()); });
    addSetupStep([this] { managers->sounds.load(getDataPath("sounds/sounds.xml")); });
    addSetupStep([this] { managers->music.load(getDataPath("sounds/music.xml")); });
    addSetupStep([this] { loadGoods(); });
    addSetupStep([this] { loadGames(); });
    addSetupStep([this] { managers->keep(std::make_unique<NotificationMng>()); });
    addSetupStep([this] { managers->keep(std::make_unique<ArtifactMng>()); });
    addSetupStep([this] { runSaveConversion(std::exchange(savesWereReplaced, false)); });
    addSetupStep([this] { managers->keep(std::make_unique<AchievementsMng>()); });
    addSetupStep([this] { loadGroupPictures(); });
    addSetupStep([this] { loadElementPictures(); });
    addSetupStep([this] { startProduct(); });
    addSetupStep([this] { addPlayCommands(); });
    setUpPurchases(*this);
    setUpShop(*this);
    setUpOnline(*this);
    setUpStories(*this);
    addSetupStep(
        [this]
        {
            getCommandHandlerRegistry()[""] = this;
            changeLayout("MainMenu");
            sendEvent("event_application_launch", this);
        });
}

void GameApplication::loadGoods()
{
    managers->keep(std::make_unique<CommodityManager>())->load(getDataPath("shop/commodities.xml"));
}

void GameApplication::loadGames()
{
    managers->keep(std::make_unique<GameFlow>())->init();
}

void GameApplication::loadGroupPictures()
{
    managers->keep(std::make_unique<GroupImagesManager>())->loadImages(getImagePath("groups/groups.xml"));
}

void GameApplication::loadElementPictures()
{
    std::map<std::string, LogicElementInfo> elements;
    for (const auto& [package, episode] : gameFlow()->packageList.episodes)
        elements.insert(episode->elementTable.elements.begin(), episode->elementTable.elements.end());

    ElementImagesManager2* const images = managers->keep(std::make_unique<ElementImagesManager2>());
    images->loadStyles();
    images->load(getImagePath("elements/elements.xml"), elements);
}

void GameApplication::startProduct()
{
    std::unique_ptr<IQuorvGame> product = createObject<IQuorvGame>("current_game");
    if (!product)
        return;
    product->start();
    product->configure(&managers->config);
    managers->keep(std::move(product));
}

// Steps

void GameApplication::addSetupStep(std::function<void()> step)
{
    ++setupStepsAdded;
    setupQueue.addStep(
        [this, step = std::move(step)]
        {
            step();
            ++setupStepsDone;
        });
}

bool GameApplication::runSetup(double budgetMs)
{
    updateTime = systemSeconds();
    startUpComplete = setupQueue.runSteps(budgetMs);
    return startUpComplete;
}

float GameApplication::getSetupProgress() const
{
    return setupStepsAdded ? static_cast<float>(setupStepsDone) / setupStepsAdded : 0;
}

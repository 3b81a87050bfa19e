#include "app/GameApplication.h"

#include "core/Clock.h"
#include "core/Device.h"
#include "core/Log.h"
#include "core/Paths.h"
#include "core/SaveQueue.h"
#include "framework/AppGlutWindow.h"
#include "game/IQuorvGame.h"
#include "game/conversion/SaveConverterCommon.h"
#include "game/profiles/ProfileList.h"
#include "goods/CommodityManager.h"
#include "ui/JMessageBox.h"
#include "ui/Layout.h"

namespace
{
constexpr double frameBudgetMs = 14;    // for set-up steps, so that the screen keeps moving
constexpr double saveIntervalMs = 1000;
constexpr DialogTag exitTag = 2;
}

GameApplication::GameApplication(const std::string& dataRoot) : managers(new Managers), dataRoot(dataRoot)
{
    addBasicCommands();
}

GameApplication::~GameApplication() = default;

std::string GameApplication::getDataPath(const std::string& path) const
{
    std::string full = joinPath(dataRoot, path);
    const size_t place = full.find("{loc}");
    Localization* const texts = Localization::instance();
    if (place != std::string::npos && texts)
        full.replace(place, 5, texts->resolveLanguage(texts->getCurrentLanguage()));
    return full;
}

std::string GameApplication::getAspectPath(const std::string& path) const
{
    return getDataPath(joinPath("aspect/" + shape.name, path));
}

std::string GameApplication::getImagePath(const std::string& path, int resolutionIndex) const
{
    const auto& folders = managers->images.getResolutions();
    if (resolutionIndex < 0 || resolutionIndex >= static_cast<int>(folders.size()))
        return "";
    return getAspectPath(joinPath("resolution/" + folders[resolutionIndex].name, path));
}

std::string GameApplication::getSavePath(const std::string& path) const
{
    return joinPath(getSaveFolder(), path);
}

std::string GameApplication::getSaveFolder() const
{
    const std::lock_guard lock(saveFolderLock);
    return saveFolder;
}

void GameApplication::setSaveFolder(const std::string& folder)
{
    const std::lock_guard lock(saveFolderLock);
    saveFolder = folder.ends_with('/') ? folder.substr(0, folder.size() - 1) : folder;
}

void GameApplication::update(double elapsedMs)
{
    if (!runSetup(frameBudgetMs))
        return;

    managers->screens.update(elapsedMs);
    saveTrouble.update(elapsedMs);
    managers->scheduler.update(elapsedMs);
    getCommodities()->update();
    for (const FrameStep& step : frameSteps)
        step(elapsedMs);
    saveSettings(elapsedMs);
    managers->sounds.update(elapsedMs);
    managers->music.update(elapsedMs);    // last, so that it follows the screen chosen in this frame
    if (isLogged(OF_VERBOSE))
        report.update(elapsedMs, getCurrentLayoutName(), managers->screens.getInputTarget());
}

void GameApplication::addFrameStep(FrameStep step)
{
    frameSteps.push_back(std::move(step));
}

void GameApplication::saveSettings(double elapsedMs)
{
    msSinceSave += elapsedMs;
    if (msSinceSave < saveIntervalMs || !managers->config.isChanged())
        return;
    managers->config.save();
    msSinceSave = 0;
}

void GameApplication::draw()
{
    frameTime = systemSeconds();
    managers->screens.draw();
}

void GameApplication::onPause()
{
    if (!startUpComplete)
        return;
    pauseTime = updateTime;
    managers->screens.onPause();
    sendEvent("event_application_close", this);
}

void GameApplication::onResume()
{
    if (!startUpComplete || pauseTime == 0)
        return;
    const int64_t away = systemSeconds() - pauseTime;
    pauseTime = 0;
    managers->screens.onResume();
    sendEvent("event_application_return", this);
    if (away > managers->config.getInt("return_to_menu_time"))
        changeLayout("MainMenu");
}

void GameApplication::endGame()
{
    saveTrouble.quit();
}

void GameApplication::stop()
{
    saveProgress();
    if (Layout* layout = getCurrentLayout())
        layout->willDisappear();    // some screens save then
    if (IQuorvGame* const product = getGameObject())
        product->stop();
    frameSteps.clear();
    managers->screens.closeAll();
    managers->imageLoader.stopThread();    // it asks the device for files, which may go before us
    managers->endKept();                   // some save now
    managers->config.save();
    SaveQueue::instance().finish();
}

void GameApplication::quit()
{
    if (AppGlutWindow* window = AppGlutWindow::instance())
        window->close();
}

void GameApplication::changeLayout(const std::string& layout, const std::string& transition)
{
    managers->screens.changeLayout(layout, transition);
}

void GameApplication::reload()
{
    Device::instance()->applyGameType();
    managers->screens.closeAll();
    startUpComplete = false;
    setupQueue.restart();
    managers->images.purgeUnused();
    setupQueue.runSteps();
    changeLayout("MainMenu");
}

void GameApplication::confirmExitGame()
{
    if (exitBoxShown)
        return;
    exitBoxShown = true;
    const std::string question = Localization::getRandomString("MESSAGEBOX_EXIT_GAME");
    showMessageBox(this, exitTag, question, "MESSAGEBOX_YES", "MESSAGEBOX_NO");
}

void GameApplication::dialogClosed(Dialog* dialog, DialogTag tag)
{
    if (tag != exitTag)
        return;
    exitBoxShown = false;
    if (getAnswer(dialog) == JMessageBox::LeftButton)
        endGame();
}

void GameApplication::addCodeAction(uint32_t code, std::function<void()> action)
{
    if (code != 0 && action)
        codeActions.try_emplace(code, std::move(action));
}

void GameApplication::runCodeAction(int first, int second)
{
    const uint32_t serviceCode = managers->config.getInt("service_code");    // 0: no such actions
    const auto action = codeActions.find(packCode(first));
    if (first != second && serviceCode != 0 && second == static_cast<int>(serviceCode) && action != codeActions.end())
        action->second();
}

void GameApplication::openWikipedia(const std::string& id)
{
    std::string link = Localization::instance() ? Localization::instance()->getLink(id) : "";
    if (link.empty())
        return;
    Device::instance()->openURL(link);
    sendTextEvent("event_wikipedia_click", this, link);
}

void GameApplication::runSaveConversion(bool afterDownload)
{
    ::runSaveConversion(afterDownload);
}

#include "core/Application.h"

namespace
{
Application* theApplication = nullptr;
}

Application* Application::instance()
{
    return theApplication;
}

void Application::setInstance(Application* application)
{
    theApplication = application;
}

uint32_t Application::packCode(int digits)
{
    const auto digit = [digits](int power) { return static_cast<uint32_t>(digits / power % 10 + 1); };
    return digit(1) << 24 | digit(1000) << 16 | digit(100) << 8 | digit(10);
}

// Declared in the headers of their classes: whoever needs one thing does not depend on all the others.

Config& config()
{
    return *theApplication->getConfig();
}

GameFlow* gameFlow()
{
    return theApplication ? theApplication->getGameFlow() : nullptr;
}

int64_t currentTime()
{
    return theApplication->currentTime();
}

std::string getDataPath(const std::string& path)
{
    return theApplication->getDataPath(path);
}

std::string getAspectPath(const std::string& path)
{
    return theApplication->getAspectPath(path);
}

std::string getImagePath(const std::string& path, int resolutionIndex)
{
    return theApplication->getImagePath(path, resolutionIndex);
}

std::string getSavePath(const std::string& path)
{
    return theApplication->getSavePath(path);
}

std::string getSaveFolder()
{
    return theApplication->getSaveFolder();
}

SchedulerTime* getScheduler()
{
    return theApplication ? theApplication->getScheduler() : nullptr;
}

FontManager* getFontManager()
{
    return theApplication ? theApplication->getFontManager() : nullptr;
}

ImageManager* getImageManager()
{
    return theApplication ? theApplication->getImageManager() : nullptr;
}

ImageLoaderThread* getImageLoader()
{
    return theApplication ? theApplication->getImageLoader() : nullptr;
}

SoundManager* getSoundManager()
{
    return theApplication ? theApplication->getSoundManager() : nullptr;
}

MusicManager* getMusicManager()
{
    return theApplication ? theApplication->getMusicManager() : nullptr;
}

SimpleMessageQueue* getMessageQueue()
{
    return theApplication ? theApplication->getMessageQueue() : nullptr;
}

TextTable* getTextTable()
{
    return theApplication ? theApplication->getTextTable() : nullptr;
}

LayoutManager* getLayoutManager()
{
    return theApplication ? theApplication->getLayoutManager() : nullptr;
}

ChangeWidgetController* getNavigation()
{
    return theApplication ? theApplication->getNavigation() : nullptr;
}

DialogManager* getDialogManager()
{
    return theApplication ? theApplication->getDialogManager() : nullptr;
}

CommodityManager* getCommodities()
{
    return theApplication ? theApplication->getCommodities() : nullptr;
}

NotificationMng* getNotifications()
{
    return theApplication ? theApplication->getNotifications() : nullptr;
}

OpenedElementsManager* getOpenedElements()
{
    return theApplication ? theApplication->getOpenedElements() : nullptr;
}

ElementImagesManager2* getElementImages()
{
    return theApplication ? theApplication->getElementImages() : nullptr;
}

GroupImagesManager* getGroupImages()
{
    return theApplication ? theApplication->getGroupImages() : nullptr;
}

ProfileList* getProfiles()
{
    return theApplication ? theApplication->getProfiles() : nullptr;
}

InAppManager* getInApps()
{
    return theApplication ? theApplication->getInApps() : nullptr;
}

ArtifactMng* getArtifacts()
{
    return theApplication ? theApplication->getArtifacts() : nullptr;
}

AchievementsMng* getAchievements()
{
    return theApplication ? theApplication->getAchievements() : nullptr;
}

UniverseManager* getUniverse()
{
    return theApplication ? theApplication->getUniverse() : nullptr;
}

CloudManager* getCloud()
{
    return theApplication ? theApplication->getCloud() : nullptr;
}

Networking* getNetworking()
{
    return theApplication ? theApplication->getNetworking() : nullptr;
}

FeaturedManager* getFeatured()
{
    return theApplication ? theApplication->getFeatured() : nullptr;
}

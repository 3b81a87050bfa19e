#pragma once

#include "core/Application.h"
#include "core/Config.h"
#include "core/SchedulerTime.h"
#include "framework/ScreenMetrics.h"
#include "framework/TexturePages.h"
#include "media/FontManager.h"
#include "media/ImageLoaderThread.h"
#include "media/ImageManager.h"
#include "media/sound/MusicManager.h"
#include "media/sound/SoundManager.h"
#include "online/social/SocialHandlerQueue.h"
#include "platform/CommonDownloadManager.h"
#include "platform/http/ofxHttpUtils.h"
#include "ui/ScreenHost.h"
#include "ui/text/Localization.h"
#include "ui/text/SimpleMessageQueue.h"
#include "ui/text/TextTable.h"

#include <memory>
#include <vector>

// What runs the game. These are there from the start; the rest is made and kept, one after another, by the steps in
// app/Setup.cpp and app/setup/.
struct Managers
{
    Config config;
    ScreenMetrics metrics;
    TexturePages textures;
    SchedulerTime scheduler;
    SimpleMessageQueue messages;
    ImageManager images;
    ImageLoaderThread imageLoader;
    FontManager fonts;
    SoundManager sounds;
    MusicManager music;
    ofxHttpUtils requests;
    CommonDownloadManager downloads;
    SocialHandlerQueue socialRequests;
    ScreenHost screens;
    TextTable texts;
    Published<TextTable> publishedTexts{&texts};

    // Keeps one until the end of the game, when the last one made goes first.
    template <class T> T* keep(std::unique_ptr<T> manager)
    {
        T* const made = manager.get();
        kept.push_back(std::move(manager));
        return made;
    }
    void endKept()
    {
        while (!kept.empty())
            kept.pop_back();
    }

private:
    std::vector<std::shared_ptr<void>> kept;
};

/*
 * Builds a playable game for tests: it registers types, loads goods, starts the flow in a main
 * game and loads the pictures. A test then calls open() to bring up a screen, update() to let time
 * pass and close() to let it disappear. The screen lives in the inherited root, the rest in
 * members of this class.
 */
#pragma once

#include "game/ElementImagesManager2.h"
#include "game/RegisterGame.h"
#include "game/state/GameFlow.h"
#include "game/widgets/GroupImagesManager.h"
#include "goods/CommodityManager.h"
#include "goods/NotificationMng.h"
#include "goods/RegisterGoods.h"
#include "playfield/RegisterPlayfield.h"
#include "progression/RegisterProgression.h"
#include "progression/artifacts/ArtifactMng.h"
#include "progression/hints/AdHintListener.h"
#include "shop/RegisterShop.h"
#include "shop/offers/AutoOffers.h"
#include "ui/Layout.h"
#include "ui/TestBox.h"
#include "ui/TestScreen.h"
#include "ui/text/TextTable.h"

#include <optional>

// For tests: a screen of the game as its layout file describes it, in the first main game.
class PlayfieldFixture : public WithTestBox<TestScreen>
{
protected:
    PlayfieldFixture()
    {
        // Types come before the data and the screens, since layouts read in open() name them.
        registerGoods();
        registerGameTypes();
        registerProgressionTypes();
        registerShopTypes();
        registerPlayfieldTypes();
        commodities.load(getDataPath("shop/commodities.xml"));
        flow.emplace();
        flow->init();
        flow->setCurrentGame("main_game_1");
        artifacts.emplace();
        offers.emplace();

        // Gathers the elements of all packages for the picture loader. emplace keeps the first
        // entry when two packages share a name.
        std::map<std::string, LogicElementInfo> elements;
        for (const std::string& package : flow->packageList.getPackageNames())
            for (const auto& [name, element] : flow->getGame(package)->getAvailableElements())
                elements.emplace(name, *element);
        elementImages.emplace();
        elementImages->loadStyles();
        elementImages->load(getImagePath("elements/elements.xml", 0), elements);
        groupImages.emplace();
        groupImages->loadImages(getImagePath("groups/groups.xml", 0));
    }
    ~PlayfieldFixture() override
    {
        // The screen has to go before the game and pictures it was built on. Left to the base
        // class, it would outlive all members here.
        root.reset();
        flow.reset();
        groupImages.reset();
        elementImages.reset();
    }

    template <class T> T& open(const std::string& file)
    {
        // Runs through a whole appearance with one frame of 0 ms. root takes over the screen only
        // at the end, so the returned reference holds until root is replaced or reset.
        auto screen = std::make_unique<T>();
        screen->loadXmlFile(file);
        screen->willAppear();
        screen->update(0);
        screen->didAppear();
        T& opened = *screen;
        root = std::move(screen);
        return opened;
    }
    void update(double elapsedMs, int frames = 1)    // play time runs
    {
        // The game moves before the screen in each frame. update(16, 3) makes three frames of 16
        // ms, 48 ms in all.
        for (int i = 0; i < frames; ++i)
        {
            flow->update(elapsedMs);
            TestScreen::update(elapsedMs);
        }
    }
    void close()
    {
        // Only announces the disappearance; root keeps the screen afterwards.
        root->willDisappear();
        root->didDisappear();
    }

    CommodityManager commodities;
    std::optional<GameFlow> flow;
    std::optional<ArtifactMng> artifacts;
    std::optional<AutoOffers> offers;
    AdHintListener adHints;
    std::optional<ElementImagesManager2> elementImages;
    std::optional<GroupImagesManager> groupImages;
    TextTable quotes;
    // Must follow quotes, whose address it takes, and so is destroyed before it.
    Published<TextTable> publishedQuotes{&quotes};
};

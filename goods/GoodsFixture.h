/*
 * Gives a test the game's real commodities on a fake device. load() copies the shop file up to its
 * first pack and puts the test's own packs in place of the rest.
 */
#pragma once

#include "core/FakeApplication.h"
#include "framework/ScreenMetrics.h"
#include "goods/CommodityManager.h"
#include "goods/NotificationMng.h"
#include "goods/RegisterGoods.h"
#include "platform/SaveFile.h"
#include "ui/FakeBoxes.h"

#include <optional>
#include <string>

// A player with the game's goods, and with the packs that a test gives.
class GoodsFixture : public FakeApplication, public FakeBoxes
{
public:
    GoodsFixture()
    {
        registerGoods();
        notifications.emplace();
    }
    void load(const std::string& packs = "")
    {
        std::string text;
        readWholeFile(GAME_DATA "/shop/commodities.xml", text);
        // Everything from the first pack on is cut, so the commodities must come before the packs
        // in the shop file. The closing tag is lost with them and is added again.
        device.files["commodities.xml"] = text.substr(0, text.find("<BonusPack")) + packs + "</Commodities>";
        commodities.load("commodities.xml");
    }

    // The name must belong to a loaded commodity, as the pointer is not checked.
    Commodity& good(const std::string& name) { return *commodities.getCommodity(name); }

    ScreenMetrics metrics;
    CommodityManager commodities;
    std::optional<NotificationMng> notifications;
};

#pragma once

#include "core/FakeApplication.h"
#include "goods/CommodityManager.h"
#include "goods/NotificationMng.h"
#include "goods/RegisterGoods.h"

#include <optional>
#include <string>

// A player with goods. Tests that need others than these write a data file of their own.
class GoodsFixture : public FakeApplication
{
public:
    GoodsFixture()
    {
        registerGoods();
        notifications.emplace();
    }
    void load(const std::string& packs = "")
    {
        std::string text = "<Commodities>";
        for (const char* name : {"mana", "hint1", "hint2", "hint3", "undo1", "dotted", "luck", "light1", "light2",
                                 "light3", "bonuspack", "disable_repetitions"})
            text += "<Commodity name=\"" + std::string(name) + "\" price=\"price_shop_" + name + "\"/>";
        device.files["commodities.xml"] = text + packs + "</Commodities>";
        commodities.load("commodities.xml");
    }

    Commodity& good(const std::string& name) { return *commodities.getCommodity(name); }

    CommodityManager commodities;
    std::optional<NotificationMng> notifications;
};

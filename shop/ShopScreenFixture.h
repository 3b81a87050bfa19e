/*
 * Builds what the shop's screens need: the registered classes, the goods from the game's own file,
 * the bonus checker and the offers. Tests then put a screen into root and work with it.
 */
#pragma once

#include "goods/CommodityManager.h"
#include "goods/RegisterGoods.h"
#include "shop/RegisterShop.h"
#include "shop/bonuses/BonusChecker.h"
#include "shop/offers/AutoOffers.h"
#include "ui/TestBox.h"
#include "ui/TestScreen.h"

#include <optional>

// For tests: a player in the shop, with the game's own goods and layouts.
class ShopScreenFixture : public WithTestBox<TestScreen>
{
protected:
    ShopScreenFixture()
    {
        registerGoods();
        registerShopTypes();
        commodities.load(getDataPath("shop/commodities.xml"));
        checker.emplace();
        checker->init();
        offers.emplace();
    }
    // root belongs to a base class and would outlive the members here, so the screen is deleted
    // while the goods and offers still exist.
    ~ShopScreenFixture() override
    {
        root.reset();
        checker.reset();
    }

    Commodity& good(const std::string& name) { return *commodities.getCommodity(name); }
    uint32_t getMana() { return good("mana").getAmount(); }
    // Spends everything first, so the result is exact: from 130, setMana(200) takes 130 and adds
    // 200.
    void setMana(uint32_t amount)
    {
        good("mana").spend(getMana());
        good("mana").add(amount, false);
    }
    void press(const std::string& button)
    {
        auto* const found = find<JButton>(button);
        // A missing button ends only this function; the test itself goes on, marked as failed.
        ASSERT_NE(found, nullptr) << button;
        found->click();
    }

    CommodityManager commodities;
    std::optional<BonusChecker> checker;
    std::optional<AutoOffers> offers;
};

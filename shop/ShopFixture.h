/*
 * Prepares a bank, bonus packs and a price list for tests of purchases, and stands in for the
 * reward boxes by applying packs at once. A test calls open to get a purchase manager and then pay
 * to play the store's answer.
 */
#pragma once

#include "core/TestServices.h"
#include "goods/BonusPackReward.h"
#include "goods/GoodsFixture.h"
#include "shop/offers/AutoAction.h"
#include "shop/offers/AutoOffers.h"
#include "shop/purchases/InAppManager.h"

#include <gmock/gmock.h>
#include <memory>
#include <optional>
#include <string>
#include <vector>

// A shop that sells mana for money. Its rewards are given without a box.
class ShopFixture : public GoodsFixture, public BonusPackReward
{
public:
    ShopFixture()
    {
        openBank();
        load(packs);
        device.files["data/price_localization/EN/prices.xml"] = "<Prices><Price>9.99</Price></Prices>";
        autoOffers.emplace();
    }

    static inline const std::string packs =
        R"(<BonusPack name="mana200"><Commodity name="mana" amount="200"/></BonusPack>
                <BonusPack name="mana450"><Commodity name="mana" amount="450"/></BonusPack>
                <BonusPack name="mana1000"><Commodity name="mana" amount="1000"/></BonusPack>
                <BonusPack name="starterKit"><Commodity name="mana" amount="300"/></BonusPack>
                <BonusPack name="gift"><Commodity name="hint1" amount="2"/></BonusPack>
                <BonusPack name="mana_unlimited"><Commodity name="mana" amount="1"/></BonusPack>)";

    // Either pack may be null. Buying "mana200" with "gift" as the bonus adds 200 mana and 2 of
    // hint1, yet rewards grows by one, as it counts calls and not packs.
    bool showReward(const BonusPack* bought, const BonusPack* bonus, const std::string&, DialogDelegate*) override
    {
        for (const BonusPack* pack : {bought, bonus})
        {
            if (pack)
                pack->apply(pack == bought);
        }
        ++rewards;
        return true;
    }
    void open()
    {
        // The old manager has to go first; otherwise the new one would be built while the old one
        // still lives.
        inApps.reset();
        inApps = std::make_unique<InAppManager>("save/purchases.xml");
    }
    // Needs open before it, as inApps is null until then. The update lets the manager deal with
    // the answer, with no time passing.
    void pay(const std::string& product, const std::string& receipt)
    {
        device.purchaseResultCallback(product, receipt, true, "");
        inApps->update(0);
    }
    uint32_t mana() { return good("mana").getAmount(); }

    int rewards = 0;
    std::optional<AutoOffers> autoOffers;
    std::unique_ptr<InAppManager> inApps;
    std::unique_ptr<AutoAction> autoAction;
};

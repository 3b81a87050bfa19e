/*
 * Checks which places of a pack widget are seen for different packs, and what they say. Each case
 * loads a fresh layout, fills it from JSON, and collects the names and amounts of visible children
 * into two strings to compare. Expected names start with the variant, followed by its places in
 * layout order.
 */
#include "goods/BonusPack.h"
#include "goods/CommodityManager.h"
#include "goods/RegisterGoods.h"
#include "shop/RegisterShop.h"
#include "shop/widgets/CommodityWidget.h"
#include "ui/TestScreen.h"
#include "ui/widgets/JImage.h"
#include "ui/widgets/Label.h"

class CommodityWidgets : public TestScreen
{
protected:
    // The types have to be registered before a test loads a layout that uses their tags.
    CommodityWidgets()
    {
        registerGoods();
        registerShopTypes();
        commodities.load(getDataPath("shop/commodities.xml"));
    }

    CommodityManager commodities;
};

TEST_F(CommodityWidgets, aPackShowsTheGoodsThatItBrings)
{
    // Ends with the closing tag, so that each place in the layout below only needs its opening
    // one.
    const std::string good = R"(<Image name="img"/><Text name="amount"/></CommodityWidget>)";
    const struct
    {
        const char* pack;
        const char* shown;
        const char* amount;
    } cases[] = {
        {R"({"items": [{"name": "mana", "amount": 200}]})", "small mana", "200"},
        {R"({"items": [{"name": "hint1", "amount": 3}]})", "small bonus", "3"},
        {R"({"items": [{"name": "mana", "amount": 50}, {"name": "hint2", "amount": 1}]})", "big mana bonus2", "50 1"},
        {R"({"items": [{"name": "hint1", "amount": 2}, {"name": "hint2", "amount": 1}]})", "big bonus1 bonus2", "2 1"},
        {R"({"items": []})", "small", ""},
    };
    // Loading anew for each case keeps the visibility set by one pack from reaching the next.
    for (const auto& [json, shown, amounts] : cases)
    {
        load(R"(<Widget><BonusPackWidget name="pack"><Widget name="small"><CommodityWidget name="mana">)" + good +
             R"(<CommodityWidget name="bonus">)" + good +
             R"(</Widget><Widget name="big"><CommodityWidget name="mana">)" + good +
             R"(<CommodityWidget name="bonus1">)" + good + R"(<CommodityWidget name="bonus2">)" + good +
             R"(</Widget><Widget name="x2box"/></BonusPackWidget></Widget>)");
        BonusPack pack;
        pack.loadFromJson(json);
        auto& widget = *find<BonusPackWidget>("pack");
        BonusPackWidget::setContents(widget, &pack, false);

        std::string names, texts;
        for (Widget* variant : widget.getChildren())
        {
            // Hidden variants are left out with all their places. As "x2box" is in the layout but
            // in no expected string, this also checks that it is turned off.
            if (!variant->isVisible())
                continue;
            names += (names.empty() ? "" : " ") + variant->getName();
            for (Widget* place : variant->getChildren())
            {
                if (!place->isVisible())
                    continue;
                // For mana 50 with hint2 1, the names grow from "big" to "big mana" and "big mana
                // bonus2", and the texts from "50" to "50 1".
                names += " " + place->getName();
                texts += (texts.empty() ? "" : " ") + place->findChildOf<Label>("amount")->getText();
                EXPECT_NE(place->findChildOf<JImage>("img")->getImage(), nullptr) << json;
            }
        }
        EXPECT_EQ(names, shown) << json;
        EXPECT_EQ(texts, amounts) << json;

        // The same pack again, now with hiding allowed: only the one without items may make the
        // whole widget vanish.
        BonusPackWidget::setContents(widget, &pack, true);
        EXPECT_EQ(widget.isVisible(), !pack.items.empty());
    }
}

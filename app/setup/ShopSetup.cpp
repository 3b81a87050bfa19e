#include "app/GameApplication.h"
#include "app/setup/Areas.h"
#include "core/JsonDocument.h"
#include "progression/hints/AdHintListener.h"
#include "shop/bonuses/BonusChecker.h"
#include "shop/bonuses/FreeMana.h"
#include "shop/offers/OfferWidgets.h"
#include "shop/purchases/UnlockGameWidget.h"
#include "shop/rewards/AdGlowListener.h"
#include "shop/rewards/MessageBoxPentagram.h"

namespace
{
// The starter kit is sold only once.
class StarterKitSale : public EventListener
{
public:
    StarterKitSale() { EventDispatcher::instance().subscribe("event_inapp_buy", this); }
    bool onEvent(const Event& event) override
    {
        const auto* const purchase = event.data.as<JsonDocument>();
        if (purchase && purchase->child("id").asString() == "inappStarterKit")
            setStarterKitBought();
        return false;
    }
};

// Says that there isn't light enough, and what helps.
class LightBox
{
public:
    void show()
    {
        if (box && box->isManaged())
            return;
        box = std::make_unique<MessageBoxPentagram>();
        fillMessageBox(box.get(), nullptr, 0, "", "", "");
    }

private:
    std::unique_ptr<MessageBoxPentagram> box;
};
}

void setUpShop(GameApplication& application)
{
    Managers& managers = *application.managers;
    application.addSetupStep(
        [&application, &managers]
        {
            LightBox* const lightBox = managers.keep(std::make_unique<LightBox>());
            application.addCommand("msg_box",
                                   [lightBox](const CommandParameters& p)
                                   {
                                       if (p[0] == "no_enough_light")
                                           lightBox->show();
                                   });
            managers.keep(std::make_unique<FreeMana>());
            managers.keep(std::make_unique<BonusChecker>())->init();
            managers.keep(std::make_unique<UnlockGameWidget>())->init();
            managers.keep(std::make_unique<StarterKitSale>());
            managers.keep(std::make_unique<AdHintListener>());
            managers.keep(std::make_unique<AdGlowListener>());
        });
}

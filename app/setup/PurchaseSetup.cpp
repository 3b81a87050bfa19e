#include "app/GameApplication.h"
#include "app/setup/Areas.h"
#include "core/JsonDocument.h"
#include "core/Paths.h"
#include "core/Services.h"
#include "game/profiles/ProfileList.h"
#include "platform/WinDevice32.h"
#include "shop/VideoAdManager.h"
#include "shop/offers/AutoAction.h"
#include "shop/offers/AutoOffers.h"
#include "shop/payment/TrialpayMng.h"
#include "shop/payment/Xsollo.h"
#include "shop/purchases/InAppManager.h"
#include "ui/JMessageBox.h"
#include "ui/Screens.h"

#include <utility>

namespace
{
const std::string bankScreen = "ShopMoney";

// Tells those who sent the player to the bank that they are back.
class BankVisits : public EventListener
{
public:
    BankVisits() { EventDispatcher::instance().subscribe("event_layout_did_change", this); }
    bool onEvent(const Event&) override
    {
        const bool isAtBank = getCurrentLayoutName() == bankScreen;
        if (std::exchange(wasAtBank, isAtBank) && !isAtBank)
            sendEvent("event_bank_finished", this);
        return false;
    }

private:
    bool wasAtBank = false;
};

// Asks before what was bought on another machine comes back.
class RestoreQuestion : public DialogDelegate
{
public:
    void ask()
    {
        showMessageBox(this, 0, "MESSAGEBOX_RESTORE_INAPPS", "MESSAGEBOX_RESTORE_INAPPS_OK",
                       "MESSAGEBOX_RESTORE_INAPPS_CANCEL");
    }
    void dialogClosed(Dialog* dialog, DialogTag) override
    {
        if (getAnswer(dialog) != JMessageBox::LeftButton)
            return;
        restored.clear();
        Device::instance()->retrievePurchases(restored,
                                              [this](bool success)
                                              {
                                                  if (success)
                                                      getInApps()->onPurchasesRestored(restored);
                                              });
    }

private:
    std::vector<RestoredPurchase> restored;
};

// What was paid belongs to this machine, whoever plays.
void makePurchases(Managers& managers)
{
    const std::string folder = getProfiles()->getBaseFolder();
    if (hasPaymentService())
        managers.keep(std::make_unique<Xsollo>(joinPath(folder, "xsollo.xml")));
    managers.keep(std::make_unique<AutoAction>());
    managers.keep(std::make_unique<AutoOffers>());
    managers.keep(std::make_unique<InAppManager>(joinPath(folder, "purchases.xml")));
    managers.keep(std::make_unique<VideoAdManager>())->loadConfig("videoads/videoads.json");
    if (hasOfferWall())
        managers.keep(std::make_unique<TrialpayMng>());
}

void addShopCommands(GameApplication& application)
{
    using Parameters = const CommandParameters&;
    Managers& managers = *application.managers;
    managers.keep(std::make_unique<BankVisits>());
    RestoreQuestion* const question = managers.keep(std::make_unique<RestoreQuestion>());

    application.addCommand("show_bank",
                           [&application](Parameters p)
                           {
                               sendEvent("event_bank_open", &application);
                               application.changeLayout(bankScreen, p[0]);
                           });
    application.addCommand("buy_energy",
                           [&application, &managers](Parameters p)
                           {
                               const JsonDocument product(managers.config.getString(p[0]));
                               const std::string storeId = product.child("id").asStringOr(p[0]);
                               sendTextEvent("event_inapp_click", &application, storeId);
                               getInApps()->buyProduct(storeId);
                           });
    application.addCommand("restore_inapps", [question](Parameters) { question->ask(); });
}
}

void setUpPurchases(GameApplication& application)
{
    Managers& managers = *application.managers;
    application.addSetupStep([&managers] { makePurchases(managers); });
    application.addSetupStep([&application] { addShopCommands(application); });
    application.addFrameStep(
        [&managers](double elapsedMs)
        {
            getInApps()->update(elapsedMs);
            getAutoAction()->update();
        });
}

#include "shop/rewards/MessageBoxPentagram.h"

#include "core/Config.h"
#include "core/FormatTime.h"
#include "core/JsonDocument.h"
#include "core/Strings.h"
#include "game/state/Light.h"
#include "goods/BonusPackReward.h"
#include "goods/CommodityMana.h"
#include "goods/CommodityManager.h"
#include "progression/hints/AdHintListener.h"
#include "ui/widgets/Label.h"

#include <algorithm>

namespace
{
const char* const adAnswer = "EVENT_AD_PRESENCE_RESPONSE";

// How many reactions there is light for
uint32_t countReactions(uint32_t power)
{
    return power / std::max(getLightCost(), 1u);
}

void giveEverlastingLight()
{
    Commodity* const light = findCommodity("light3");
    if (!light)
        return;
    BonusPack pack;
    pack.items.push_back({light, 1, true});
    showBonusPackReward(nullptr, &pack, "SHOP_INAPP_SUCCESS_MESSAGE", nullptr);
}
}

MessageBoxPentagram::MessageBoxPentagram() : JMessageBox("message_box/message_box_pentagram.xml") {}

void MessageBoxPentagram::readOffers()
{
    const JsonDocument offers(config().getString("message_box_pentagram_config2"));
    const auto read = [&](const char* member, int usual)
    { return offers.child(member) ? static_cast<int>(std::max<int64_t>(offers.child(member).asInt(), 0)) : usual; };
    glowPerAd = read("button_1_glow", 1);
    glowPerPurchase = read("button_2-glow", 4);
    purchasePrice = static_cast<uint32_t>(read("button_2-mana", 200));
    const Commodity* const light = findCommodity("light3");
    light3Price = light ? light->info.getPrice() : 0;
}

void MessageBoxPentagram::willAppear()
{
    JMessageBox::willAppear();
    readOffers();
    setButtonDelegate(this, true);
    hearWhileShown({adAnswer});
    setChildVisible("close", false);

    setChildText(*this, "button_2_text", false, unsignedToString(purchasePrice));
    setChildText(*this, "button_3_text", false, unsignedToString(light3Price));
    setChildText(*this, "button_1_desc", false, "+" + intToString(glowPerAd));
    setChildText(*this, "button_bottom_desc", false, "+" + intToString(glowPerAd));
    setChildText(*this, "button_2_desc", false, "+" + intToString(glowPerPurchase));
    shownWait = -1;
    refreshTexts();
    refreshAdButtons();
    askForAd();
    std::vector<std::string> words = {"open"};
    sendEvent("event_messagebox_pentagram_open", this, &words);
}

void MessageBoxPentagram::refreshTexts()
{
    const int64_t wait = getLightWaitTime();
    const uint32_t power = getLightPower();
    if (wait == shownWait && power == shownPower)
        return;
    shownWait = wait;
    shownPower = power;
    setChildText(*this, "title", false,
                 formatString("%u/%u", countReactions(power), countReactions(getLightMaxPower())));
    for (const char* label : {"time", "button_4_text"})
        setChildText(*this, label, false, wait > 0 ? formatTime(wait) : "");
}

void MessageBoxPentagram::update(double elapsedMs)
{
    JMessageBox::update(elapsedMs);
    refreshTexts();
    if (countReactions(getLightPower()) == countReactions(getLightMaxPower()))
        return close();

    const double secondMs = 1000;
    msToAdRequest -= elapsedMs;
    if (msToAdRequest > 0)
        return;
    msToAdRequest = secondMs;
    askForAd();
}

// Advertisements

void MessageBoxPentagram::askForAd()
{
    AdPresenceQuery query = {"glow", false};
    sendEvent("EVENT_AD_PRESENCE_REQUEST", nullptr, &query);
}

bool MessageBoxPentagram::onEvent(const Event& event)
{
    const auto* const answer = event.data.as<AdPresenceQuery>();
    if (!answer || answer->present == isAdAvailable)
        return false;
    isAdAvailable = answer->present;
    refreshAdButtons();
    return false;
}

void MessageBoxPentagram::refreshAdButtons()
{
    for (const char* name : {"button_1", "button_bottom"})
        if (auto* const button = findChildOf<JButton>(name))
        {
            button->setState(isAdAvailable ? "" : "disabled");
            button->options =
                isAdAvailable ? button->options | JButton::PlayAnimations : button->options & ~JButton::PlayAnimations;
        }
}

// The ways out

void MessageBoxPentagram::buttonClicked(JButton* button)
{
    if (!button || closing || button->getState() == "disabled")
        return;
    const std::string name = button->getName();
    std::vector<std::string> words = {name};
    if ((name == "button_2" || name == "button_3") && !buy(name))
        words.push_back("go_to_ShopMoney");
    sendEvent("event_messagebox_pentagram_open", this, &words);

    if (name == "button_1" || name == "button_bottom")
    {
        sendTextEvent("event_ad_glow_clicked", nullptr, "glow:" + intToString(glowPerAd));
        setChildVisible("close", true);
    }
    else if (name == "close" || name == "button_4")
        close();
}

bool MessageBoxPentagram::buy(const std::string& button)
{
    const bool isEverlasting = button == "button_3";
    const uint32_t price = isEverlasting ? light3Price : purchasePrice;
    if (!pay(price))
    {
        close();
        sale.tellNoMana(price);
        return false;
    }
    if (!isEverlasting)
    {
        setLightPower(getLightCost() * glowPerPurchase + getLightPower());
        return true;
    }
    setLightPower(getLightMaxPower());
    close();
    giveEverlastingLight();
    return true;
}

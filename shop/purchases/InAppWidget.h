#pragma once

#include "core/EventDispatcher.h"
#include "core/JsonDocument.h"
#include "ui/CommandHandler.h"
#include "ui/Dialog.h"

#include <string>

struct StoreProduct;

// "InAppWidget": a product that is sold for money. Its name is that of the setting which describes the product:
// "inapp1". Whatever it has of these children it fills: the labels "price", "old_price", "manna", "text_star" and
// "pay_by_sms", "cross_out" over the old price, "stars" around the saving, "timer", "abox" for what comes on top,
// "buy_btn" or "bought_btn". The child "picture" makes room for "abox". The property "price_format", its own or one
// upwards, says how a price is written: "$%s".
// The button sends the command "msg_box_buy_inapp", which asks before it leads to the payment page.
class InAppWidget : public Widget, public CommandHandler, public DialogDelegate, public EventListener
{
public:
    explicit InAppWidget(const std::string& name = "");
    void willAppear() override;
    void update(double elapsedMs) override;
    bool onEvent(const Event& event) override;
    bool handleCommand(const std::string& name, const std::vector<std::string>& params) override;
    void dialogClosed(Dialog* dialog, DialogTag tag) override;

private:
    void refresh();
    void showPrice(const StoreProduct* product);
    void showBonus(const JsonDocument& settings);
    void raisePicture();
    void showOfferTime();
    void setTimer(int64_t endTime);
    std::string addCurrency(const std::string& price) const;

    std::string shownProduct;    // with doubled mana while that is on offer
    Command purchase;            // that the player is asked about
};

// How much less mana costs with a product than with the first one, per cent; 0 or below: nothing
int salePercent(const std::string& referenceInAppName, const JsonDocument& settings, const std::string& storeId,
                const std::string& commodity);

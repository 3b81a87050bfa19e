#pragma once

#include "core/EventDispatcher.h"
#include "ui/JMessageBox.h"

#include <cstdint>
#include <string>
#include <tinyxml.h>

class JsonDocument;

// What a sale box offers.
struct ActionOffer
{
    enum Kind
    {
        None = 0,
        Bank = 1,    // a good for mana
        Shop = 2     // a product for money
    };
    int kind = None;
    std::string name;          // of the good, or of the product's setting
    std::string data;          // JSON: the good's name with its discount, per cent; or the product's setting
    uint32_t manaPrice = 0;    // of the good
};

// An invisible companion of the playfield that shows its sale boxes. The event "e_show_action" offers the product that
// brings a bonus at the moment, or a hint that costs less, or leads to the shop.
class ActionNotification : public Widget, public DialogDelegate, public EventListener
{
public:
    ActionNotification();
    void willAppear() override;
    bool onEvent(const Event& event) override;
    void showOffer(const ActionOffer& offer);
    void dialogShown(Dialog* dialog, DialogTag tag) override;
    void dialogClosed(Dialog* dialog, DialogTag tag) override;

private:
    bool offerProduct();
    bool offerHint();
    void fillBankBox(const JsonDocument& data);
    void fillShopBox(const JsonDocument& data);
    void buyOfferWithMana() const;
    void buyOfferProduct() const;

    JMessageBox bankBox, shopBox;
    TiXmlDocument productIcons;
    ActionOffer offer;    // in the box
};

void addActionNotification(Widget& screen);    // unless it has one

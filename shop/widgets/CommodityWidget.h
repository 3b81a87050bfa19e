#pragma once

#include "ui/Widget.h"

#include <cstdint>
#include <string>

class BonusPack;
class Commodity;
class Label;

// "CommodityWidget": a good in the picture "img" and how much of it in the text "amount".
class CommodityWidget : public Widget
{
public:
    using Widget::Widget;

    void show(const Commodity* good, uint32_t howMuch);
    void refresh();    // after a change of these two
    void didDisappear() override;

    const Commodity* commodity = nullptr;
    uint32_t amount = 0;
};

// "BonusPackWidget": what is in a pack. The child "small" shows one good, "big" two; both have a place for "mana",
// which is a CommodityWidget or a text, and others called "bonus", "bonus1" and "bonus2".
class BonusPackWidget : public Widget
{
public:
    using Widget::Widget;

    // They fill any widget with such children.
    static void setContents(Widget& widget, const BonusPack* pack, bool hideWhenEmpty);
    static void setMana(Widget& widget, int amount);
};

// Shows in "x2box" that the mana of a purchase comes twice.
void showDoubleManaBox(bool visible, Widget& widget, int amount);

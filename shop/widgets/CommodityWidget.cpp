/*
 * Fills widgets with goods, either one with its picture and amount or the contents of a whole
 * pack. For a pack, setContents picks the child "small" or "big", then showOne or showTwo decides
 * which places inside it are seen and passes each good to CommodityWidget::show. Mana has a place
 * of its own, which may be another kind of widget, so setMana looks at its type first.
 */
#include "shop/widgets/CommodityWidget.h"

#include "core/Strings.h"
#include "goods/BonusPack.h"
#include "goods/CommodityManager.h"
#include "ui/widgets/JImage.h"
#include "ui/widgets/Label.h"

void CommodityWidget::show(const Commodity* good, uint32_t howMuch)
{
    commodity = good;
    amount = howMuch;
    refresh();
}

void CommodityWidget::refresh()
{
    setChildImage(*this, "img", commodity ? commodity->info.icon : "");
    // Light is told in a row of its own, with an amount of its own.
    const bool isLight = commodity && commodity->info.name.starts_with("light");
    if (auto* const label = findChildOf<Label>("amount", !isLight))
        label->setText(false, unsignedToString(amount));
}

// The good is forgotten here, so show has to be called again before the next appearance; refresh
// alone would leave the picture empty.
void CommodityWidget::didDisappear()
{
    if (commodity)
        setChildImage(*this, "img", "");
    commodity = nullptr;
    Widget::didDisappear();
}

// The contents of a pack

namespace
{
void setDirectChildVisible(Widget& widget, const char* name, bool visible)
{
    if (Widget* const child = widget.findChild(name))
        child->setVisible(visible);
}

void showItem(Widget& variant, const char* name, const BonusPackItem& item)
{
    auto* const place = variant.findChildOf<CommodityWidget>(name);
    if (!place)
        return;
    place->setVisible(true);
    place->show(item.commodity, item.amount);
}

void writeMana(Widget& variant, const std::string& text)
{
    if (auto* const label = variant.findChildOf<Label>("mana"))
    {
        label->setVisible(true);
        label->setText(false, text);
    }
}

void showOne(Widget& variant, const BonusPack& pack)
{
    const int mana = pack.getAmount("mana");
    // An amount of -1 stands for mana of a hidden size. Without mana the first item goes to
    // "bonus".
    const bool isMana = mana > 0 || mana == -1;
    setDirectChildVisible(variant, "bonus", !isMana);
    setDirectChildVisible(variant, "mana", isMana);
    if (mana > 0)
        BonusPackWidget::setMana(variant, mana);
    else if (isMana)
        writeMana(variant, "?");    // how much it is will be a surprise
    else
        showItem(variant, "bonus", pack.items.front());
}

// Mana takes the place of the first item, while the second place shows items[1] whatever it is. A
// pack with mana therefore has to list it first: mana 50 and hint2 1 fill "mana" and "bonus2".
// Further items are not shown.
void showTwo(Widget& variant, const BonusPack& pack)
{
    const int mana = pack.getAmount("mana");
    setDirectChildVisible(variant, "mana", mana > 0);
    setDirectChildVisible(variant, "bonus1", mana <= 0);
    if (mana > 0)
        BonusPackWidget::setMana(variant, mana);
    else
        showItem(variant, "bonus1", pack.items[0]);
    showItem(variant, "bonus2", pack.items[1]);
}
}

void BonusPackWidget::setContents(Widget& widget, const BonusPack* pack, bool hideWhenEmpty)
{
    const bool isEmpty = !pack || pack->items.empty();
    widget.setVisible(!isEmpty || !hideWhenEmpty);
    // The children keep their old state here, since nobody sees them. An empty pack that is not to
    // be hidden goes on, and shows "small" with both of its places off.
    if (isEmpty && hideWhenEmpty)
        return;

    const bool isBig = !isEmpty && pack->items.size() > 1;
    widget.setChildVisible("small", !isBig);
    widget.setChildVisible("big", isBig);
    widget.setChildVisible("x2box", false);    // it would cover them
    Widget* const variant = widget.findChild(isBig ? "big" : "small", true);
    if (!variant)
        return;

    if (isEmpty)
    {
        setDirectChildVisible(*variant, "mana", false);
        setDirectChildVisible(*variant, "bonus", false);
    }
    else if (!pack->text.empty())
    {
        setDirectChildVisible(*variant, "bonus", false);
        // A text of the pack's own goes before its goods: it is written in the place for mana, and
        // no item is filled in.
        writeMana(*variant, pack->text);
    }
    else if (isBig)
        showTwo(*variant, *pack);
    else
        showOne(*variant, *pack);
}

// A CommodityWidget gets the bare number and a text gets it with a plus: 200 becomes "200" or
// "+200". The amount should not be negative, as the first case casts it to unsigned.
void BonusPackWidget::setMana(Widget& widget, int amount)
{
    Widget* const place = widget.findChild("mana", true);
    if (auto* const good = dynamic_cast<CommodityWidget*>(place))
        good->show(findCommodity("mana"), static_cast<uint32_t>(amount));
    else if (auto* const label = dynamic_cast<Label*>(place))
        label->setText(false, "+" + std::to_string(amount));
}

// The counterpart of setContents, which turns "x2box" off again, so whichever is called last
// decides what is seen. The amount is written as given, without doubling it here.
void showDoubleManaBox(bool visible, Widget& widget, int amount)
{
    widget.setVisible(visible);
    widget.setChildVisible("small", false);
    widget.setChildVisible("big", false);
    widget.setChildVisible("x2box", true);
    setChildText(widget, "x2mana", false, "+" + std::to_string(amount));
}

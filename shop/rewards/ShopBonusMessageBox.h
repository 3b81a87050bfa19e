#pragma once

#include "goods/BonusPack.h"
#include "ui/JMessageBox.h"

#include <optional>
#include <string>

class JImage;

// Hands a pack over: "pos_1" to "pos_3" in "bonus_content" show a good each, with its "pos_desc" and "pos_amount", and
// stand at even distances about the top of that widget. "pos_unlim" takes their place for mana without end, and
// "pos_only", if there is one, for a single good. With the property "row_height" of "bonus_content", the box is as high
// as its goods need in the "window": one fills it as it is, more are rows.
class ShopBonusMessageBox : public JMessageBox
{
public:
    explicit ShopBonusMessageBox(const std::string& layoutFile = "");

    void setContents(const BonusPack* bought, const BonusPack* bonus, const std::string& messageKey);
    void giveGoods() const;    // unless whoever shows the pack does so

    void willAppear() override;

private:
    void merge(const BonusPack& bonus);
    void showPositions(Widget& content);
    void fillPosition(JImage& place, const BonusPackItem& item);
    void fitWindow(Widget& content, int count);

    std::optional<BonusPack> pack;
    std::string message;
    bool isBought = false;
    bool isUnlimited = false;
};

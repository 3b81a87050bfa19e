#pragma once

#include "shop/items/ShopItem.h"

// "SPentagramItem": one of the three kinds of light. Its "desc" tells with a %s for how many reactions it lasts. It
// asks once more before a weaker light takes the place of a stronger one.
class SPentagramItem : public ShopItem
{
public:
    using ShopItem::ShopItem;

    void loadFromXml(const std::string& basePath, const TiXmlElement* element) override;
    void update(double elapsedMs) override;
    void buttonClicked(JButton* button) override;
    void dialogClosed(Dialog* dialog, DialogTag tag) override;

private:
    bool isWeaker() const;

    bool isConfirmed = false;    // the next box is the usual one
};

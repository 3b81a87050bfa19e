#pragma once

#include "ui/widgets/ScrollView.h"

// "ShopShelf": a list of cards that stand side by side, in as many rows as they need.
// <ShopShelf item_width="249" spring="12,12"/>
class ShopShelf : public ScrollView
{
public:
    using ScrollView::ScrollView;
    void loadFromXml(const std::string& basePath, const TiXmlElement* element) override;
};

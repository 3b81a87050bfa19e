#pragma once

#include "ui/widgets/ScrollView.h"

// "ShopShelf": a list of cards that stand side by side, in as many rows as they need. Those that are not on offer leave
// no gap.
// <ShopShelf item_width="249" spring="12,12"/>
class ShopShelf : public ScrollView
{
public:
    using ScrollView::ScrollView;
    void loadFromXml(const std::string& basePath, const TiXmlElement* element) override;
    bool fitToChildren(bool visibleOnly) override;

private:
    float cardWidth = 0;
    ofPoint gap;
};

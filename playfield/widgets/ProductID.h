#pragma once

#include "ui/Widget.h"

std::string buildProductIdText();    // version, kind of the game, platform and device, for the support

// "ProductID": writes it into the text "value".
class ProductID : public Widget
{
public:
    using Widget::Widget;
    void willAppear() override;
};

#pragma once

#include "ui/Widget.h"

#include <cstdint>

// "StatusBarActionBox": how long the offer that ends first still lasts, in the text "timer". Its property "alias" is
// the text around the time. Hidden while nothing is on offer.
class StatusBarActionBox : public Widget
{
public:
    using Widget::Widget;
    void willAppear() override;
    void update(double elapsedMs) override;

private:
    void refresh();

    int64_t refreshTime = 0;
};

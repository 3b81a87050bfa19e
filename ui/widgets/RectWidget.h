#pragma once

#include "ui/Widget.h"

// "RectWidget": filled with its colour.
class RectWidget : public Widget
{
public:
    using Widget::Widget;
    void drawContent() override;
};

#pragma once

#include "ui/Layout.h"

// "LayoutAlphabetView": the search on a side of the playfield. Its list "search" hands the elements that are pulled out
// of it to the playfield, and the buttons in "index" lead to the letters.
class LayoutAlphabetView : public Widget
{
public:
    using Widget::Widget;

    void willAppear() override;
};

// "LayoutAlphabetViewPortrait": the same list as a screen of its own, for narrow screens. The element that is tapped is
// left for the playfield, which comes back.
class LayoutAlphabetViewPortrait : public Layout
{
public:
    bool handleCommand(const std::string& name, const std::vector<std::string>& params) override;
};

#pragma once

#include "playfield/landscape/BaseGroupLandscapeWidgetElements.h"

// "GroupLandscapeWidgetElements": an open group whose elements lie in the slots "0", "1"... of "elements_placeholder".
// An element that is still to be found shows the picture of the image "empty".
class GroupLandscapeWidgetElements : public BaseGroupLandscapeWidgetElements
{
public:
    using BaseGroupLandscapeWidgetElements::BaseGroupLandscapeWidgetElements;

    BaseElementImage* findElementUnder(Widget* copy, float& ratio) override;

protected:
    void buildElements() override;

private:
    std::unique_ptr<Widget> makeIcon(const Game::ElementInfo& element, const std::string& slot);
};

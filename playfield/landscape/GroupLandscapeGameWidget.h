#pragma once

#include "playfield/landscape/BaseGroupLandscapeGameWidget.h"

// "GroupLandscapeGameWidget": the table of the landscape playfield. Each side reaches a group by itself: first its pane
// "game" shows, then the open group closes, then the wanted one opens.
class GroupLandscapeGameWidget : public BaseGroupLandscapeGameWidget
{
public:
    using BaseGroupLandscapeGameWidget::BaseGroupLandscapeGameWidget;

    bool isHomeView() const override;
    bool stepTowardsGroup(int side, const std::string& group, bool atOnce) override;
    void showGroupsInPanes(const std::string& left, const std::string& right, bool atOnce) override;
    void showHintPair(const Game::ElementInfo& first, const Game::ElementInfo& second) override;
};

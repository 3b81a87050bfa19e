#pragma once

#include "ui/animation/EffectorGroup.h"
#include "ui/widgets/JButton.h"

#include <string>
#include <vector>

class BaseGroupLandscapeGameWidget;
class GroupImage;

// "GroupLandscapeWidgetGroups": the groups that the player has opened, as buttons. The file
// "interface/closed_groups_widget.xml" says how they stand: for each number of groups a grid of that name, whose cells
// "0", "1"... have their column and row for x and y.
class GroupLandscapeWidgetGroups : public Widget, public JButtonDelegate
{
public:
    explicit GroupLandscapeWidgetGroups(const std::string& name = "");

    void refreshGroupNames();
    const std::vector<std::string>& getGroupNames() const { return groupNames; }

    // The button of the group flies to where it stands while the group is open, the others vanish; and back again.
    // Rectangles are those of this widget, times milliseconds.
    void playOpenEffect(const std::string& group, const ofRectangle& target, double duration, double delay = 0);
    void playCloseEffect(const std::string& group, const ofRectangle& source, double duration);
    bool isAnimating() const { return !effects.isFinished(); }

    void willAppear() override;
    void didDisappear() override;
    void layoutChildren() override;
    void update(double elapsedMs) override;
    bool touchDown(const ofPoint& point) override;
    void buttonClicked(JButton* button) override;    // opens its group

    WidgetPointer<BaseGroupLandscapeGameWidget> delegate;

private:
    void buildIcons();

    Widget grids;    // only read
    std::vector<std::string> groupNames;
    std::vector<GroupImage*> icons;    // children, in the order of the names
    EffectorGroup effects;
};

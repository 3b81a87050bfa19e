#pragma once

#include "ui/widgets/JButton.h"

#include <array>
#include <memory>
#include <string>
#include <vector>

// "GroupPortraitWidgetGroups": the player's groups in a pattern that depends on their number.
// <GroupPortraitWidgetGroups side="left" left="left_groups.xml"/>. For each number of groups the file of the side has a
// child of that name, in which the children "0", "1"... stand in the column x and the row y that their group takes; its
// scale is that of the groups. Tells with "closed_group_pressed" which group was clicked.
class GroupPortraitWidgetGroups : public Widget, public JButtonDelegate
{
public:
    explicit GroupPortraitWidgetGroups(const std::string& name = "");

    void loadFromXml(const std::string& basePath, const TiXmlElement* element) override;
    void willAppear() override;
    void didDisappear() override;
    void layoutChildren() override;
    void buttonClicked(JButton* button) override;

private:
    enum Side
    {
        Left,
        Right,
        Middle
    };
    void showGroups(Widget& pattern);

    std::array<std::unique_ptr<Widget>, 3> patterns;    // by side; null when the layout names no file
    std::vector<std::string> groups;                    // opened ones
    Widget* grid;                                       // a child that holds their pictures
    Side side = Middle;
};

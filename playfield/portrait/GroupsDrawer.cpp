/*
 * Draws the open panels first, the overview above them and the copy of the hand on top. The hand
 * gets each element with its tile, which tells equal ones apart.
 */
#include "playfield/portrait/GroupsDrawer.h"

#include "game/widgets/ElementImage.h"
#include "playfield/portrait/ElementDragPortrait.h"

void GroupsDrawer::drawContent()
{
    for (const Side side : {LeftSide, RightSide})
    {
        GroupPanel& panel = stage.getPanel(side);
        if (!panel.isOpen())
            continue;
        panel.header.draw();
        for (const auto& image : panel.getElements())
            hand.drawElement(*image, stage.getTile(side, *image));
    }
    for (const auto& [group, image] : stage.getOverview())
        image->draw();
    hand.drawCopy();
}

/*
 * Fits the line to its parent at each update, with 3 units over at both ends: a parent 100 wide
 * gives a line from -3 to 103.
 */
#include "shop/widgets/CrossOut.h"

void CrossOut::update(double elapsedMs)
{
    JImage::update(elapsedMs);
    const float overhang = 3;
    ofRectangle line = getRect();
    line.x = -overhang;
    line.width = getParent()->getRect().width + 2 * overhang;
    if (line != getRect())
        setRect(line);
}

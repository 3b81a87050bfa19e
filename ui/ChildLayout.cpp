/*
 * Computes positions for children along the two directions of their parent. arrangeChildren makes
 * one Axis for each direction, shared along the flow and unshared across it, goes over the
 * children once to centre the middle group and a second time to place them in list order.
 * placeAlone uses the same rules with two unshared axes.
 */
#include "ui/ChildLayout.h"

#include "ui/Alignment.h"
#include "ui/Widget.h"

#include <cmath>

namespace
{

// One direction of the parent: the room that its children share, or that each has for itself.
class Axis
{
public:
    Axis(float extent, bool shared) : extent(extent), shared(shared), nextInMiddle(extent * 0.5f) {}

    // Called for the whole middle group before the first is placed: in 100 units, sizes 20 and 30
    // move the start from 50 to 25, and take then gives 25 and 45.
    void reserveInMiddle(float size)
    {
        if (shared)
            nextInMiddle -= size * 0.5f;
    }

    // side: 0 keeps the position, 1 start, 2 middle, 3 end
    float place(int side, float position, float size)
    {
        switch (side)
        {
        case 0:
            return position;
        case 1:
            return take(atStart, size);
        case 2:
            return shared ? take(nextInMiddle, size) : (extent - size) * 0.5f;
        case 3:
            // The first child stands outermost: in 100 shared units, sizes 20 and 30 come to 80
            // and 50.
            return extent - take(atEnd, size) - size;
        default:
            return 0;
        }
    }

private:
    float take(float& offset, float size)
    {
        const float place = offset;
        if (shared)
            offset += size;
        return place;
    }

    float extent;
    bool shared;
    float nextInMiddle;
    float atStart = 0;
    float atEnd = 0;
};

ofPoint placeOn(Axis& across, Axis& down, const ofRectangle& rect, int anchor)
{
    const float x = across.place(anchor & AlignHorizontal, rect.x, rect.width);
    // The vertical digit is shifted down, so AlignBottom, 0x30, becomes side 3.
    const float y = down.place((anchor & AlignVertical) >> 4, rect.y, rect.height);
    // Without a rounding flag the position keeps its fraction, just as with AlignExact.
    const bool isWhole = (anchor & AlignRounding) == AlignWhole;
    return {isWhole ? std::floor(x) : x, isWhole ? std::floor(y) : y};
}

}

static bool isAnchored(const Widget& widget)
{
    // A rounding flag alone names no side, so such a widget keeps its position.
    return widget.isVisible() && (widget.anchor & ~AlignRounding) != 0;
}

ofPoint measureFlow(const Widget& parent)
{
    ofPoint length;
    for (const Widget* child : parent.Widget::getChildren())
    {
        if (parent.horizontalFlow && isAnchored(*child) && (child->anchor & AlignHorizontal))
            length.x += child->getRect().width;
        if (!parent.horizontalFlow && isAnchored(*child) && (child->anchor & AlignVertical))
            length.y += child->getRect().height;
    }
    return length;
}

void arrangeChildren(Widget& parent)
{
    const WidgetList& children = parent.Widget::getChildren();
    Axis across(parent.getBounds().width, parent.horizontalFlow);
    Axis down(parent.getBounds().height, !parent.horizontalFlow);
    for (const Widget* child : children)
    {
        if (!isAnchored(*child))
            continue;
        if ((child->anchor & AlignHorizontal) == AlignCenter)
            across.reserveInMiddle(child->getRect().width);
        if ((child->anchor & AlignVertical) == AlignMiddle)
            down.reserveInMiddle(child->getRect().height);
    }

    for (Widget* child : children)
    {
        if (!isAnchored(*child))
            continue;
        const ofPoint place = placeOn(across, down, child->getRect(), child->anchor);
        child->setPositionXY(place.x, place.y);
    }
}

ofPoint placeAlone(const ofRectangle& rect, int anchor, float width, float height)
{
    Axis across(width, false);
    Axis down(height, false);
    return placeOn(across, down, rect, anchor);
}

/*
 * Relates widgets to each other by following their parent links: finds shared ancestors, converts
 * points between widgets and resolves paths. Conversion goes up from the source to the common
 * ancestor and down to the target, adding and subtracting the positions on the way.
 */
#include "ui/WidgetTree.h"

#include "core/Strings.h"
#include "ui/Widget.h"

namespace
{

Widget* getRoot(Widget* widget)
{
    while (widget && widget->getParent())
        widget = widget->getParent();
    return widget;
}

// Where a widget's own coordinates begin in those of an ancestor (null: of whoever looks at the root from outside).
ofPoint getOrigin(const Widget* widget, const Widget* ancestor)
{
    ofPoint origin;
    for (; widget && widget != ancestor; widget = widget->getParent())
        origin = origin + rectPosition(widget->getRect());
    return origin;
}

}

Widget* findCommonAncestor(Widget* a, Widget* b)
{
    // Climbs from a and compares each step with the whole chain above b, so the first match is the
    // nearest shared one.
    for (; a; a = a->getParent())
        for (Widget* candidate = b; candidate; candidate = candidate->getParent())
            if (candidate == a)
                return a;
    return nullptr;
}

ofPoint convertPointFromWidget(const ofPoint& point, Widget* target, Widget* source)
{
    return convertPointToWidget(point, source, target);
}

ofPoint convertPointToWidget(const ofPoint& point, Widget* source, Widget* target)
{
    if (!source)
        source = getRoot(target);
    if (!target)
        target = getRoot(source);
    // For widgets of separate trees this is null; both origins then include their roots'
    // positions, and the point passes through the space outside them.
    const Widget* common = findCommonAncestor(source, target);
    return point + getOrigin(source, common) - getOrigin(target, common);
}

std::vector<std::string> splitWidgetPath(const std::string& path)
{
    return splitString(path, "/", true);
}

Widget* findWidgetByPath(const std::vector<std::string>& parts, Widget* start)
{
    if (parts.empty())
        return nullptr;

    Widget* widget = start;
    bool anywhereBelow = false;
    for (const std::string& part : parts)
    {
        if (!widget)
            return nullptr;
        if (part == "*")
        {
            // Holds for the next part only; "root" and ".." ignore it and use it up, and at the
            // end of a path it changes nothing.
            anywhereBelow = true;
            continue;
        }

        if (part == "root")
            widget = getRoot(widget);
        else if (part == "..")
            widget = widget->getParent() ? widget->getParent() : widget;
        else
            widget = widget->findChild(part, anywhereBelow);
        anywhereBelow = false;
    }
    return widget;
}

/*
 * Keeps child pointers in order and lets walks over them survive changes: the list chains the
 * running walks, erase() corrects their positions, and sortByZ() waits until the last of them
 * ends.
 */
#include "ui/WidgetList.h"

#include "ui/Widget.h"

#include <algorithm>

void WidgetList::append(Widget* widget)
{
    widgets.push_back(widget);
}

void WidgetList::erase(Widget* widget)
{
    const auto found = std::find(widgets.begin(), widgets.end(), widget);
    if (found == widgets.end())
        return;

    const size_t index = found - widgets.begin();
    widgets.erase(found);
    // With position 2, erasing index 0 gives 1 in either direction; erasing at or above the
    // position shifts nothing a walk counts on.
    for (Walk* walk = walks; walk; walk = walk->outer)
        if (index < walk->position)
            --walk->position;
}

void WidgetList::sortByZ()
{
    sortWaits = walks != nullptr;
    const auto isLower = [](const Widget* a, const Widget* b) { return a->z < b->z; };
    if (!sortWaits && !std::is_sorted(widgets.begin(), widgets.end(), isLower))
        std::stable_sort(widgets.begin(), widgets.end(), isLower);
}

WidgetList::Walk::Walk(WidgetList& list, Direction direction)
    : list(list), direction(direction), position(direction == Upwards ? 0 : list.size()), outer(list.walks)
{
    list.walks = this;
}

WidgetList::Walk::~Walk()
{
    list.walks = outer;
    // The outer walk is current again by now, so after a nested walk this merely postpones the
    // sort once more.
    if (list.sortWaits)
        list.sortByZ();
}

Widget* WidgetList::Walk::next()
{
    if (direction == Upwards)
        return position < list.size() ? list.widgets[position++] : nullptr;
    return position > 0 ? list.widgets[--position] : nullptr;
}

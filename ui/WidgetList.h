#pragma once

#include <cstddef>
#include <vector>

class Widget;

// The children of a widget, lowest first. A plain loop serves where nothing can change meanwhile (drawing); wherever
// game code is called, a Walk goes on correctly when children come and go.
class WidgetList
{
public:
    WidgetList() = default;
    WidgetList(const WidgetList&) = delete;
    WidgetList& operator=(const WidgetList&) = delete;

    std::vector<Widget*>::iterator begin() { return widgets.begin(); }
    std::vector<Widget*>::iterator end() { return widgets.end(); }
    std::vector<Widget*>::const_iterator begin() const { return widgets.begin(); }
    std::vector<Widget*>::const_iterator end() const { return widgets.end(); }
    Widget* operator[](size_t index) const { return widgets[index]; }
    Widget* front() const { return widgets.front(); }
    Widget* back() const { return widgets.back(); }
    size_t size() const { return widgets.size(); }
    bool empty() const { return widgets.empty(); }

    void append(Widget* widget);
    void erase(Widget* widget);    // only unlinks it from this list
    void sortByZ();                // equal z keeps its order; during a walk it waits for the end

    // for (WidgetList::Walk walk(children); Widget* child = walk.next();)
    class Walk
    {
    public:
        enum Direction
        {
            Upwards,
            FromTheTop
        };
        explicit Walk(WidgetList& list, Direction direction = Upwards);
        ~Walk();
        Walk(const Walk&) = delete;
        Walk& operator=(const Walk&) = delete;

        Widget* next();    // null at the end

    private:
        friend class WidgetList;
        WidgetList& list;
        Direction direction;
        size_t position;    // Upwards: of the next widget; FromTheTop: one above it
        Walk* outer;        // the walk that was under way when this one began
    };

private:
    std::vector<Widget*> widgets;
    Walk* walks = nullptr;    // under way, the innermost first
    bool sortWaits = false;
};

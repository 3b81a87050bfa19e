#pragma once

#include "app/ScreenReport.h"
#include "app/TestGame.h"
#include "ui/Layout.h"
#include "ui/widgets/ScrollView.h"

#include <algorithm>
#include <stdexcept>
#include <utility>

// For tests: plays the whole game by what a player sees and presses, while the clock runs fast. Buttons and elements
// have the names that the robot knows, "left Fire". Whoever waits in vain for an answer gives up with an exception.
class TestPlayer : public TestGame
{
public:
    using TestGame::TestGame;

    std::string getScreen() { return (*this)->getCurrentLayoutName(); }
    Widget* getInputTarget() { return (*this)->managers->screens.getInputTarget(); }
    bool hasBox() { return !getDialogManager()->isIdle(); }

    std::vector<ScreenItem> getItems()
    {
        Widget* const target = getInputTarget();
        return target ? findItems(*target) : std::vector<ScreenItem>();
    }
    bool sees(const std::string& item) { return find(item).widget; }

    template <class Condition> void waitFor(const std::string& what, Condition condition)
    {
        const int longEnough = 1200;    // a minute of the game
        for (int frames = 0; !condition(); ++frames)
        {
            if (frames == longEnough)
                throw std::runtime_error("there is no " + what + ", but " + describe());
            frame(frameMs);
        }
    }
    void lookForScreen(const std::string& name)
    {
        waitFor("screen " + name, [&] { return getScreen() == name && getInputTarget(); });
    }
    void rest()    // until nothing that can be pressed moves any more
    {
        std::vector<ScreenItem> last, now;
        int frames = 0;
        waitFor("rest",
                [&]
                {
                    last = std::exchange(now, getItems());
                    const auto isSame = [](const ScreenItem& a, const ScreenItem& b)
                    { return a.widget == b.widget && a.place == b.place; };
                    frames = !now.empty() && std::ranges::equal(last, now, isSame) ? frames + 1 : 0;
                    return frames >= 5;
                });
    }

    void click(const std::string& item)
    {
        const ScreenItem found = waitForRest(item);
        (*this)->touchDown(found.place);
        if (!isTakenBy(*found.widget))
            throw std::runtime_error(found.path + " takes no press in " + describe());
        (*this)->touchUp(found.place);
        frame(frameMs);
    }
    void tap(const ofPoint& place)
    {
        (*this)->touchDown(place);
        (*this)->touchUp(place);
        frame(frameMs);
    }
    void scrollTo(const std::string& item)    // with the wheel, until its list shows it as a whole
    {
        const Widget* const widget = waitForRest(item).widget;
        const Widget* list = widget->getParent();
        while (list && !dynamic_cast<const ScrollView*>(list))
            list = list->getParent();
        const auto toScreen = [](const Widget& widget)
        { return widget.getGlobalTransform().transformRect(widget.getBounds()); };
        waitFor(item + " in its list",
                [&]
                {
                    const ofRectangle room = toScreen(*list), place = toScreen(*widget);
                    if (place.y + place.height <= room.y + room.height)
                        return true;
                    (*this)->mouseMoved(room.getCenter());
                    (*this)->mouseScrolled({0, 120, 0});
                    return false;
                });
    }
    void drag(const std::string& item, const std::string& onto)
    {
        const ofPoint from = waitForRest(item).place, to = waitForRest(onto).place;
        (*this)->touchDown(from);
        (*this)->touchMoved({(from.x + to.x) / 2, (from.y + to.y) / 2});
        (*this)->touchMoved(to);
        (*this)->touchUp(to);
        frame(frameMs);
    }

    // Whether the press that has just begun went to the widget, to something in it or to the list that shows it.
    bool isTakenBy(const Widget& widget)
    {
        const Widget* last = getInputTarget();
        for (const Widget* taker = last; taker; taker = taker->getPressedChild())
        {
            if (taker == &widget)
                return true;
            last = taker;
        }
        for (const Widget* above = &widget; above; above = above->getParent())
            if (above == last)
                return dynamic_cast<const ScrollView*>(last);
        return false;
    }

private:
    static constexpr double frameMs = 50;

    ScreenItem find(const std::string& item)
    {
        const std::vector<ScreenItem> items = getItems();
        const auto found =
            std::ranges::find_if(items, [&](const ScreenItem& seen) { return isNamed(seen.path, item); });
        return found == items.end() ? ScreenItem() : *found;
    }
    ScreenItem waitForRest(const std::string& item)
    {
        ScreenItem last, now;
        waitFor(item,
                [&]
                {
                    last = std::exchange(now, find(item));
                    return now.widget && now.widget == last.widget && now.place == last.place;
                });
        return now;
    }
    std::string describe()
    {
        std::string text = getScreen() + (hasBox() ? " with a box:" : ":");
        for (const ScreenItem& item : getItems())
            text += " " + item.path;
        return text;
    }
};

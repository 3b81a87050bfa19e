/*
 * Exercises a widget tree: updating, removal, touch input, sizing, lookup by name and path, and
 * conversion of points. Probes write what reaches them, and their own deletion, into a log shared
 * with the fixture; a test acts on the tree and then compares the log with the expected sequence.
 * updateAll() empties the log first, while tests that act directly clear it by hand between steps.
 */
#include "ui/Widget.h"
#include "core/FakeApplication.h"
#include "ui/WidgetTree.h"

#include <gmock/gmock.h>

using testing::ElementsAre;

namespace
{

// Writes down what reaches it, and can do something about it.
class Probe : public Widget
{
public:
    Probe(const std::string& name, std::vector<std::string>& log, const ofRectangle& rect = {0, 0, 100, 100})
        : Widget(name), log(log)
    {
        setRect(rect);
    }
    ~Probe() override { log.push_back("~" + getName()); }

    void update(double elapsedMs) override
    {
        note("");
        // onUpdate replaces the inherited update, and nothing of the probe is touched after it
        // returns, because the callback may have removed the probe itself.
        if (onUpdate)
            onUpdate();
        else
            Widget::update(elapsedMs);
    }
    // note() comes first, so a probe that refuses the press still shows up in the log.
    bool touchDown(const ofPoint& point) override { return note("+") && takesPress; }
    bool touchMoved(const ofPoint& point) override { return note("="); }
    bool touchUp(const ofPoint& point) override { return note("-"); }
    bool touchesBegan(const TouchMap& touches) override { return note("*"); }

    std::function<void()> onUpdate;
    bool takesPress = true;

private:
    bool note(const std::string& kind)
    {
        log.push_back(kind + getName());
        return true;
    }
    std::vector<std::string>& log;
};

class WidgetTree : public testing::Test
{
protected:
    Probe* add(const std::string& name, int z = 100) { return root.adopt(std::make_unique<Probe>(name, log), z); }
    std::vector<std::string> updateAll()
    {
        log.clear();
        root.update(16);
        return log;
    }

    FakeApplication application;
    // Declared before root and so destroyed after it: probes that root still owns write to the log
    // as they are deleted.
    std::vector<std::string> log;
    Widget root{"root"};

    void SetUp() override { root.setRect({0, 0, 200, 200}); }
};

}

TEST_F(WidgetTree, childrenComeInTheOrderOfTheirZThenOfTheirArrival)
{
    add("a", 5);
    add("b", 5);
    add("low", 1);
    EXPECT_THAT(updateAll(), ElementsAre("low", "a", "b"));
}

TEST_F(WidgetTree, anUpdateSurvivesWhateverItsWidgetsDoToEachOther)
{
    Probe* a = add("a");
    Probe* b = add("b");
    Probe* c = add("c");
    b->onUpdate = [&]
    {
        root.removeChild(a);
        root.removeChild(c);
        add("low", 1);
        root.removeChild(b);    // while its own update runs
    };
    // "c" is missing because it was removed before its turn. "low" arrives during the pass and is
    // still updated in it, at the end in spite of its lower z, since sorting waits for the walk.
    EXPECT_THAT(updateAll(), ElementsAre("a", "b", "~a", "~c", "~b", "low"));
    EXPECT_THAT(updateAll(), ElementsAre("low"));
}

TEST_F(WidgetTree, onlyOwnedAndMarkedChildrenAreDeleted)
{
    // Lives on the stack and is added without ownership, so the tree must let go of it without
    // deleting it before the test returns.
    Probe kept("kept", log);
    root.addChild(&kept);
    add("owned");
    add("marked")->markedForRemoval = true;
    EXPECT_THAT(updateAll(), ElementsAre("kept", "owned", "marked", "~marked"));

    log.clear();
    root.removeAllChildren();
    EXPECT_THAT(log, ElementsAre("~owned"));
    EXPECT_EQ(kept.getParent(), nullptr);
}

TEST_F(WidgetTree, aPointerToAWidgetGoesWithIt)
{
    Probe* child = add("a");
    WidgetPointer<Probe> first = child;
    const WidgetPointer<Probe> second = first;
    // Clearing one pointer must not affect its copy; only the deletion of the widget empties that.
    first = nullptr;
    EXPECT_EQ(second.get(), child);
    root.removeAllChildren();
    EXPECT_FALSE(second);
}

TEST_F(WidgetTree, aPressGoesToTheTopmostTakerWhichThenGetsTheRest)
{
    add("low")->takesPress = true;
    add("middle")->takesPress = false;
    // With equal z the last one added is on top, so this one would get the press first if it were
    // visible.
    add("hidden")->setVisible(false);
    EXPECT_TRUE(root.touchDown({50, 50}));
    root.touchMoved({500, 500});    // outside by now
    root.touchUp({500, 500});
    root.touchMoved({50, 50});    // nobody's any more
    EXPECT_THAT(log, ElementsAre("+middle", "+low", "=low", "-low"));

    log.clear();
    EXPECT_FALSE(root.touchDown({200, 50})) << "on the edge is outside";
    EXPECT_TRUE(root.touchesBegan({{1, {50, 50}}, {2, {60, 60}}}));
    EXPECT_FALSE(root.touchesBegan({{1, {50, 50}}, {2, {500, 500}}})) << "one point outside";
    // takesPress counts for touchDown alone, so "middle" takes this one. The second call reaches
    // no probe, as one of its points lies outside.
    EXPECT_THAT(log, ElementsAre("*middle"));
}

TEST_F(WidgetTree, inputFollowsPositionScaleAndRotation)
{
    // The rectangle covers 30 to 70 by 20 to 30 around the centre 50, 25. Doubled it covers 10 to
    // 90 by 15 to 35, and turned upright 45 to 55 by 5 to 45. At scale 0 not even the centre is
    // inside.
    struct
    {
        const char* what;
        float scale, rotation;
        ofPoint hit, miss;
    } cases[] = {
        {"plain", 1, 0, {35, 22}, {29, 22}},
        {"twice as large about its centre", 2, 0, {20, 16}, {9, 16}},
        {"turned upright", 1, 90, {50, 12}, {35, 22}},
        {"without size", 0, 0, {200, 200}, {50, 25}},
    };
    for (const auto& [what, scale, rotation, hit, miss] : cases)
    {
        Widget widget;
        widget.setRect({30, 20, 40, 10});
        widget.setScale(scale);
        widget.transform.setRotation(rotation);
        EXPECT_EQ(widget.containsPoint(hit), scale != 0) << what;
        EXPECT_FALSE(widget.containsPoint(miss)) << what;
    }
}

TEST_F(WidgetTree, aWidgetWithoutSizeTakesThatOfItsChildren)
{
    Widget group;
    group.adopt(std::make_unique<Widget>())->setRect({10, 10, 40, 20});
    group.adopt(std::make_unique<Widget>())->setRect({0, 50, 10, 10});
    group.willAppear();
    // The size reaches from the group's own origin to the farthest edges, 10 + 40 and 50 + 10; the
    // empty space above the first child counts.
    EXPECT_EQ(group.getRect(), (ofRectangle{0, 0, 50, 60}));
}

TEST_F(WidgetTree, widgetsAreFoundByNameAndPath)
{
    Widget* page = root.adopt(std::make_unique<Widget>("page"));
    Widget* deep = page->adopt(std::make_unique<Widget>("title"));
    Widget* direct = root.adopt(std::make_unique<Widget>("title"));
    EXPECT_EQ(root.findChild("title", true), direct);
    EXPECT_EQ(page->getPath(), "root.page.");

    // All paths start at page. Going up stops at the root, and empty parts around slashes are
    // dropped.
    const struct
    {
        const char* path;
        Widget* found;
    } cases[] = {
        {"root/page/title", deep}, {"../title", direct},   {"..", &root}, {"../../../page", page},
        {"../*/title", direct},    {"/title/", deep},      {"", nullptr}, {"nobody/title", nullptr},
        {"root/*/title", direct},  {"root/title", direct},
    };
    for (const auto& [path, found] : cases)
        EXPECT_EQ(findWidgetByPath(splitWidgetPath(path), page), found) << path;

    page->setRect({10, 20, 5, 5});
    deep->setRect({1, 2, 5, 5});
    // "deep" begins at 10 + 1, 20 + 2 and "direct" at 0, 0, so one way subtracts 11, 22 and the
    // other adds it.
    EXPECT_EQ(convertPointToWidget({100, 100}, direct, deep), (ofPoint{89, 78}));
    EXPECT_EQ(convertPointFromWidget({100, 100}, direct, deep), (ofPoint{111, 122}));
}

/*
 * Builds widgets from short XML texts held by a fake device and checks the fields, children, log
 * lines and positions that come out. The tests share one path: write stores the text of an
 * included file, load stores the main text as screen/test.xml, empties the document cache and
 * loads a new Widget from it. Included files therefore have to be written before load is called.
 * Visibility conditions and positions are worked out later, so tests that look at them first call
 * willAppear, update or both.
 */
#include "ui/WidgetXml.h"
#include "core/FakeApplication.h"
#include "core/Strings.h"
#include "core/Xml.h"
#include "ui/Widget.h"

#include <gmock/gmock.h>

namespace
{

class LayoutFile : public testing::Test
{
protected:
    // The factories and the document cache lie outside the fixture, so the cache is emptied here
    // lest a test see the texts of the one before.
    LayoutFile()
    {
        registerFactory<Widget>("Widget");
        clearXmlDocumentCache();
    }

    void write(const std::string& path, const std::string& text)
    {
        // The key is the path that getAspectPath returns, not the plain one given.
        application.device.files[application.getAspectPath(path)] = text;
    }
    // A widget from the text of its element.
    Widget& load(const std::string& text)
    {
        write("screen/test.xml", text);
        // The path is the same at each load; without this, a second load in one test could get the
        // earlier document.
        clearXmlDocumentCache();
        // The former widget dies here, and with it the references that earlier calls returned.
        widget = std::make_unique<Widget>();
        widget->loadXmlFile("screen/test.xml");
        return *widget;
    }

    // Declared before the widget, so it is destroyed after it and the widget never outlives its
    // application.
    FakeApplication application;
    std::unique_ptr<Widget> widget;
};

}

TEST_F(LayoutFile, attributesSetAWidgetUp)
{
    // One scale number sets both x and y, rotation -90 reads back as 270, and the preload list
    // loses the blank after its comma. clip and clip_rect together give ClipToRect.
    const Widget& widget = load(R"(<Widget name="w" x="10" y="-2.5" width="40" height="20" scale="2" rotation="-90"
        color="80FF0000" visible="0" center_x="1" center_y="2" intermediate="true" clip="1" clip_rect="1,2,3,4"
        preload="Groups, Options"><Properties><Property key="tone">low</Property></Properties></Widget>)");
    EXPECT_EQ(widget.getName(), "w");
    EXPECT_EQ(widget.getRect(), (ofRectangle{10, -2.5, 40, 20}));
    EXPECT_EQ(widget.transform.getScale(), (ofPoint{2, 2, 0}));
    EXPECT_EQ(widget.transform.getPivot(), (ofPoint{1, 2, 0}));
    EXPECT_EQ(widget.transform.getRotation(), 270);
    EXPECT_EQ(widget.getColor(), 0x80FF0000);
    EXPECT_FALSE(widget.isVisible());
    EXPECT_TRUE(widget.isIntermediate());
    EXPECT_FALSE(widget.isReplaceable());
    EXPECT_EQ(widget.clipMode, Widget::ClipToRect);
    EXPECT_EQ(widget.clipRect, (ofRectangle{1, 2, 3, 4}));
    EXPECT_THAT(widget.preload, testing::ElementsAre("Groups", "Options"));
    EXPECT_EQ(widget.getInheritedProperty("tone"), "low");
}

TEST_F(LayoutFile, anElementOverridesTheFileThatItIncludes)
{
    write("parts/box.xml",
          R"(<Any x="5" width="50" height="10" anchor="C" show_if="1 == 1"><Widget name="inner"/>
             <Properties><Property key="tone">low</Property><Property key="pace">slow</Property></Properties></Any>)");
    // Paths count from the including file, so the way from screen/ leads through "..". Attributes
    // win one by one: box has its own x of 7, but width 50 and height 10 from box.xml. Properties
    // are replaced as one block.
    Widget& screen = load(R"(<Widget><Widget name="box" xml="../parts/box.xml" x="7"/>
        <Widget name="loud" xml="../parts/box.xml"><Properties><Property key="tone">high</Property></Properties></Widget>
        </Widget>)");
    Widget* box = screen.findChild("box");
    ASSERT_TRUE(box && box->findChild("inner"));
    EXPECT_EQ(box->getRect(), (ofRectangle{7, 0, 50, 10}));
    EXPECT_EQ(box->anchor, 0x200) << "given again or gone";
    EXPECT_EQ(box->showIf, "1 == 1");
    EXPECT_EQ(box->getInheritedProperty("tone"), "low");
    EXPECT_EQ(screen.findChild("loud")->getInheritedProperty("tone"), "high");
    EXPECT_EQ(screen.findChild("loud")->getInheritedProperty("pace"), "") << "its own take the place of all";
}

TEST_F(LayoutFile, aFileKnowsTheNameOfWhoeverIncludesIt)
{
    // {name} becomes the name given by the outermost include. For hill, tile.xml yields play_hill,
    // and frame.xml, reached through tile.xml, yields hill_hill, because its own name "frame"
    // loses.
    write("parts/tile.xml", R"(<Any xml="frame.xml"><Widget name="play_{name}"/></Any>)");
    write("parts/frame.xml", R"(<Any name="frame"><Widget name="{name}_{name}"/></Any>)");
    Widget& screen = load(R"(<Widget><Widget name="hill" xml="../parts/tile.xml"/>
        <Widget name="town" xml="../parts/tile.xml"/></Widget>)");
    // Two includes of the same file show that what was filled in for hill does not stick for town.
    for (const std::string name : {"hill", "town"})
    {
        Widget* const tile = screen.findChild(name);
        ASSERT_NE(tile, nullptr) << name;
        EXPECT_NE(tile->findChild("play_" + name), nullptr) << name;
        EXPECT_NE(tile->findChild(name + "_" + name), nullptr) << name;
    }
}

TEST_F(LayoutFile, damageIsNamedAndTheRestStillWorks)
{
    write("screen/loop.xml", R"(<Widget><Widget name="again" xml="loop.xml"/></Widget>)");
    testing::internal::CaptureStderr();
    Widget& screen = load(R"(<Widget>
        <Widget name="missing" xml="nowhere.xml"/>
        <Widget name="loop" xml="loop.xml"/>
        <Buton name="typing error" x="3"/>
        <Widget name="thief" xml="../../outside.xml"/>
        <Widget name="good" scale="0"/></Widget>)");
    const std::string log = testing::internal::GetCapturedStderr();

    // The four are missing, loop, thief and good; the misspelt element makes no child.
    EXPECT_EQ(screen.getChildren().size(), 4u);
    EXPECT_FALSE(screen.findChild("missing")->isXmlLoaded());
    EXPECT_TRUE(screen.isXmlLoaded());
    EXPECT_THAT(log, testing::HasSubstr("nowhere.xml"));
    EXPECT_THAT(log, testing::HasSubstr("screen/loop.xml includes itself"));
    EXPECT_THAT(log, testing::HasSubstr("screen/test.xml:4: there is no widget <Buton>"));
    EXPECT_THAT(log, testing::HasSubstr("\"../../outside.xml\" lies outside the data folder"));
    // One line for each of the four faults, so the zero scale of good is accepted in silence.
    EXPECT_EQ(std::count(log.begin(), log.end(), '\n'), 4);
}

TEST_F(LayoutFile, conditionsAskTheDeviceTheSettingsAndThePropertiesAbove)
{
    application.config.setString("mode", "night");
    // create_if decides whether a child exists at all, so b and c cannot even be found. show_if
    // decides only whether an existing child is visible, and is answered in willAppear.
    Widget& screen = load(R"(<Widget><Properties><Property key="kind">quest</Property></Properties>
        <Widget name="a" create_if="$config.mode == night"/>
        <Widget name="b" create_if="$device.getPlatform == NOWHERE"/>
        <Widget name="c" create_if="$offers.doWeHaveOffers == true"/>
        <Widget name="d" show_if="$property.kind == quest"/>
        <Widget><Widget name="e" show_if="$property.kind != quest"/></Widget></Widget>)");
    screen.willAppear();
    EXPECT_TRUE(screen.findChild("a"));
    EXPECT_FALSE(screen.findChild("b"));
    EXPECT_FALSE(screen.findChild("c"));
    EXPECT_TRUE(screen.findChild("d")->isVisible());
    // e sits inside an unnamed child, hence the deep search; its condition finds kind two levels
    // up.
    EXPECT_FALSE(screen.findChild("e", true)->isVisible());

    screen.set("kind", "puzzle");    // asked again at the next appearance only
    EXPECT_TRUE(screen.findChild("d")->isVisible());
    screen.willAppear();
    EXPECT_FALSE(screen.findChild("d")->isVisible());
}

TEST_F(LayoutFile, aRowWithoutASizeHasRoomForAllThatStandsInIt)
{
    Widget& screen = load(R"(<Widget width="300" height="100"><Widget name="row" anchor="C">
        <Widget anchor="W" width="50" height="20"/><Widget anchor="W" width="70" height="10"/></Widget></Widget>)");
    screen.willAppear();
    screen.update(16);
    // The row is as wide as its children together, 50 + 70 = 120, and as high as the highest, 20.
    // Centred in 300 x 100 that gives x = (300 - 120) / 2 = 90 and y = (100 - 20) / 2 = 40.
    EXPECT_EQ(screen.findChild("row")->getRect(), (ofRectangle{90, 40, 120, 20}));
}

TEST_F(LayoutFile, neighboursMakeRoomForAWidgetThatComesBack)
{
    Widget& row = load(R"(<Widget width="300" height="50">
        <Widget name="offer" anchor="W" width="50" height="50" show_if="$property.sale == 1"/>
        <Widget name="help" anchor="W" width="50" height="50"/></Widget>)");
    // Going back to "0" shows that the gap closes again as well as opens.
    for (const char* sale : {"0", "1", "0"})
    {
        row.set("sale", sale);
        row.willAppear();
        row.update(16);
        EXPECT_EQ(row.findChild("help")->getRect().x, sale[0] == '1' ? 50 : 0);
    }

    // With the condition true, setChildVisible alone decides, and update moves the neighbour
    // without another willAppear.
    row.set("sale", "1");
    row.willAppear();
    for (const bool isOffered : {false, true})
    {
        row.setChildVisible("offer", isOffered);
        row.update(16);
        EXPECT_EQ(row.findChild("help")->getRect().x, isOffered ? 50 : 0);
    }
}

TEST_F(LayoutFile, anchoredChildrenShareTheFlow)
{
    // Children with the same anchor line up in a parent of 300 x 100. W fills from the left (0,
    // 50), E from the right (300 - 70 = 230, 230 - 20 = 210), and centred ones form a block: N 100
    // and N 50 start at (300 - 150) / 2 = 75. Halves are dropped, so (100 - 65) / 2 = 17.5 becomes
    // 17, but Cs keeps them: beside CH it stands at (300 - 41) / 2 = 129.5.
    const struct
    {
        const char* direction;
        const char* children;    // anchor, width, height
        std::vector<ofPoint> places;
    } cases[] = {
        {"h", "C 30 10", {{135, 45}}},
        {"h", "W 50 10, W 60 10, E 70 10, E 20 10", {{0, 45}, {50, 45}, {230, 45}, {210, 45}}},
        {"h", "N 100 10, N 50 10, SE 10 10", {{75, 0}, {175, 0}, {290, 90}}},
        {"v", "N 10 20, N 30 30, SW 10 10, SW 10 10", {{145, 0}, {135, 20}, {0, 90}, {0, 80}}},
        {"v", "C 10 25, C 10 40", {{145, 17}, {145, 42}}},
        {"h", "Cs 31 11, CH 10 10, CV 10 10, nw 10 10", {{129.5, 44.5}, {160, 3}, {3, 45}, {3, 3}}},
    };
    for (const auto& [direction, children, places] : cases)
    {
        std::string text = "<Widget width='300' height='100' align_direction='" + std::string(direction) + "'>";
        for (const std::string& child : splitString(children, ",", true))
        {
            const std::vector<std::string> words = splitString(child, " ", true);
            // The 3 survives on an axis that the anchor leaves alone: y for CH, x for CV, both for
            // nw.
            text +=
                "<Widget x='3' y='3' anchor='" + words[0] + "' width='" + words[1] + "' height='" + words[2] + "'/>";
        }
        Widget& parent = load(text + "</Widget>");
        // Children are placed even when no time passes.
        parent.update(0);
        for (size_t i = 0; i < places.size(); ++i)
            EXPECT_EQ(parent.getChildren()[i]->getPosition(), places[i]) << children << " #" << i;
    }
}

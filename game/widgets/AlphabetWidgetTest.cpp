/*
 * Tries the list on a small German screen: order and headers, the index, taps, drags and the
 * search for a covered icon. fill() offers the given names through elementSource and rebuilds the
 * list; read() turns the rows back into text. The fixture itself is the command handler and, in
 * one test, the external delegate, and records what it is told.
 */
#include "game/widgets/AlphabetWidget.h"

#include "game/ElementImagesManager2.h"
#include "game/RegisterGame.h"
#include "ui/TestScreen.h"
#include "ui/widgets/Label.h"

#include <gmock/gmock.h>
#include <optional>

using testing::ElementsAre;

// A German list with room for three icons in a row. Names without a text of their own show as they are.
class AlphabetWidgetTest : public TestScreen, public ElementImageDelegate, public CommandHandler
{
protected:
    AlphabetWidgetTest()
    {
        registerGameWidgets();
        texts.setLanguage("DE");
        elementImages.emplace();
        elementImages->loadStyles();
        getCommandHandlerRegistry()["picker"] = this;

        write("header.xml", "<Widget width='300' height='40'><Text name='letters' font='message'/></Widget>");
        write("label.xml", "<Text font='small'/>");
        load(R"(<Widget width="600" height="400">
                    <AlphabetWidget name="list" width="360" height="300" header_xml="header.xml" header_label="letters"
                                    index_label_xml="label.xml"><Command cmd="pick" handler="picker"/></AlphabetWidget>
                    <Widget name="index" x="400" width="40" height="300">
                        <Button name="1" width="40" height="20"/><Button name="2" y="20" width="40" height="20"/>
                    </Widget>
                </Widget>)");
        list = find<AlphabetWidget>("list");
    }
    ~AlphabetWidgetTest() override
    {
        // The widgets go first: the icons point into elements, a member that would be destroyed
        // before the base class's root.
        root.reset();
        elementImages.reset();
    }

    void fill(const std::vector<std::string>& names)
    {
        // The icons keep pointers to these entries; a std::map leaves them in place when more
        // names are added.
        for (const std::string& name : names)
            elements[name].name = name;
        list->elementSource = [this]
        {
            AlphabetWidget::Elements found;
            for (const auto& [name, element] : elements)
                found.emplace(name, &element);
            return found;
        };
        list->rebuild();
        update(16);
    }
    // Headers as "[A]", rows as the names in them.
    std::vector<std::string> read() const
    {
        std::vector<std::string> lines;
        for (Widget* line : list->getChildren())
        {
            std::string text;
            if (auto* header = line->findChildOf<Label>("letters"))
                text = "[" + header->getText() + "]";
            else
                for (Widget* icon : line->getChildren())
                    text += (text.empty() ? "" : " ") + icon->getName();
            lines.push_back(text);
        }
        return lines;
    }
    ofPoint getPlace(const std::string& element) const
    {
        // A point inside the icon, in the coordinates of the screen.
        return list->findChild(element, true)->getGlobalTransform().transformPoint({60, 60});
    }
    void drag(ofPoint from, const ofPoint& way)
    {
        root->touchDown(from);
        for (int i = 1; i <= 10; ++i)
            root->touchMoved(from + way * (i / 10.0f));
        root->touchUp(from + way);
    }

    void onElementPressed(BaseElementImage*, const ofPoint&) override {}
    void onElementDragged(BaseElementImage*, const ofPoint& point) override { lastDrag = point; }
    void onElementReleased(BaseElementImage* image, const ofPoint& point) override { lastRelease = point; }
    bool handleCommand(const std::string& name, const std::vector<std::string>& params) override
    {
        picked = name + " " + params.at(0);
        return true;
    }

    std::optional<ElementImagesManager2> elementImages;
    std::map<std::string, Game::ElementInfo> elements;
    AlphabetWidget* list = nullptr;
    ofPoint lastDrag, lastRelease;
    std::string picked;
};

TEST_F(AlphabetWidgetTest, listsElementsUnderTheLettersOfTheLanguage)
{
    fill({"Zug", "Ast", "Ähre", "Apfel", "Amsel", "Esel"});
    // Ä ranks with A, so Ähre comes before Amsel. The row is full after three icons, and Ast
    // starts another.
    EXPECT_THAT(read(), ElementsAre("[A, Ä]", "Ähre Amsel Apfel", "Ast", "[E]", "Esel", "[Z]", "Zug"));
}

TEST_F(AlphabetWidgetTest, lettersLeadToTheirNamesAndTheLastOneStandsForTheRest)
{
    fill({"Ast", "Esel", "Wal", "Zug"});
    Widget* index = find<Widget>("index");
    list->setIndex(index);
    const auto getLetter = [&](const char* button)
    { return dynamic_cast<Label*>(index->findChild(button)->getChildren().front())->getText(); };
    EXPECT_EQ(getLetter("1"), "A");
    // Four letters share two buttons: W finds none and turns "E" into "E..", and Z changes nothing
    // more.
    EXPECT_EQ(getLetter("2"), "E..");

    index->findChildOf<JButton>("2")->click();
    update(16, 300);
    // The children are the header A, its row and then the header E, which has to reach the top.
    EXPECT_NEAR(list->getChildren()[2]->getGlobalTransform().transformPoint({}).y, 0, 1);
}

TEST_F(AlphabetWidgetTest, aTapPicksAnElementAndADragDoesNot)
{
    fill({"Ast", "Esel", "Wal", "Zug"});
    // The list scrolls with this drag, and the icon's release must not count as a tap.
    drag(getPlace("Ast"), {0, -50});
    EXPECT_EQ(picked, "");
    click(getPlace("Esel").x, getPlace("Esel").y);
    EXPECT_EQ(picked, "pick Esel");
}

TEST_F(AlphabetWidgetTest, elementsArePulledOutSidewaysWhileTheListScrollsUpAndDown)
{
    fill({"Ast", "Esel", "Wal", "Zug"});
    list->externalDelegate = this;
    const ofPoint place = getPlace("Ast");

    // The first of the ten steps is (40, 3), wide enough to pull the icon. The release is relative
    // to it: (60, 60) and the way give (460, 90), while the list stays put.
    drag(place, {400, 30});
    EXPECT_EQ(lastRelease, (ofPoint{460, 90}));
    EXPECT_EQ(getPlace("Ast"), place);

    // Here the first step is (3, -10), so the list scrolls, by the full 100.
    drag(place, {30, -100});
    EXPECT_FLOAT_EQ(getPlace("Ast").y, place.y - 100);
    EXPECT_LT(lastRelease.y, -1000) << "let go far from everything";
}

TEST_F(AlphabetWidgetTest, findsTheIconThatIsCoveredMost)
{
    fill({"Amsel", "Apfel", "Ast"});
    Widget copy;
    copy.setRect({90, 40, 120, 148});
    root->addChild(&copy);
    float part = 0;
    // The three icons are 120 wide and begin at 0, 120 and 240. The copy reaches from 90 to 210
    // and covers 30 of Amsel and 90 of Apfel: 90 / 120 = 0.75.
    EXPECT_EQ(list->findItemUnder(copy, &part)->getName(), "Apfel");
    EXPECT_FLOAT_EQ(part, 0.75f);
    copy.setPositionXY(400, 40);
    EXPECT_EQ(list->findItemUnder(copy), nullptr);
}

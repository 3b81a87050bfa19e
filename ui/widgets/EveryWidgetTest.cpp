/*
 * Loads a layout with the registered widget types, brings the widgets into special states such as
 * disabled, pressed, hovered or scrolled, and checks that the visible ones add to the picture. A
 * widget's share is found by hiding it and counting again what is drawn. The states must all be
 * set before the final walk, which covers the whole tree from the root.
 */
#include "core/KeyCode.h"
#include "ui/TestScreen.h"
#include "ui/animation/AnimationController.h"
#include "ui/widgets/EditWidget.h"
#include "ui/widgets/JRadioButton.h"
#include "ui/widgets/RadialProgressBarWidget.h"
#include "ui/widgets/ScrollView.h"

#include <typeinfo>
#include <utility>

struct EveryWidget : TestScreen
{
    size_t countSeen()
    {
        return std::ranges::count_if(listDrawn(), [](const Drawn& drawn)
                                     { return drawn.place.width > 0 && drawn.place.height > 0; });
    }
    // Each widget adds something to the picture: a button also without what is written on it. Tells how much.
    size_t expectToBeSeen(Widget& widget)
    {
        if (!widget.isVisible() || dynamic_cast<AnimationController*>(&widget))
            return 0;
        // Hidden widgets have returned above, so setting this one visible again restores what it
        // was.
        const size_t all = countSeen();
        widget.setVisible(false);
        const size_t parts = all - countSeen();
        widget.setVisible(true);

        size_t ofChildren = 0;
        if (!dynamic_cast<ScrollView*>(&widget))    // whose last children are out of sight
            for (Widget* child : widget.getChildren())
                ofChildren += expectToBeSeen(*child);
        // A picture has to draw something besides its children. A button that adds 3 pieces, 1 of
        // them its caption, passes with 3 > 1; with the caption alone, 1 > 1 fails.
        const bool isPicture = dynamic_cast<JImage*>(&widget) && !dynamic_cast<JCheckButton*>(&widget);
        EXPECT_GT(parts, isPicture ? ofChildren : 0) << widget.getPath() << " " << typeid(widget).name();
        return parts;
    }
};

TEST_F(EveryWidget, isDrawnInEveryState)
{
    std::string layout;
    ASSERT_TRUE(files.readFile("ui/widgets/every_widget.xml", layout));
    // The registry is emptied so that the loop sees just what registerUiWidgets adds. The former
    // entries come back before the layout is loaded.
    const auto others = std::exchange(factoryRegistry(), {});
    registerUiWidgets();
    for (const auto& [type, create] : factoryRegistry())
        EXPECT_NE(layout.find("<" + type), std::string::npos) << type << " is missing in every_widget.xml";
    factoryRegistry() = others;

    write("test_figure.xml", R"(<Skeleton>
        <Bone name="body" image="icons/user.png" pivot_x="20" pivot_y="40"/>
        <Bone name="arm" parent="body" x="6" y="-16" image="icons/hint.png" pivot_x="0" pivot_y="40"/>
        <Animation name="wave" duration="1"><Track bone="arm"><Key time="0"/><Key time="1" rotation="40"/></Track>
        </Animation></Skeleton>)");
    load(layout);
    find<JButton>("disabled")->setState("disabled");
    find<JCheckButton>("switched_on")->click();
    auto* pending = find<JCheckButton>("pending");
    pending->state = JCheckButton::TurningOn;
    pending->updateStateImages();
    find<JRadioButton>("radio")->click();
    find<RadialProgressBarWidget>("pie")->setValue(0.7);
    find<ScrollView>("scrolled")->scrollToChild(root->findChild("last", true));
    update(16, 200);

    movePointer(100, 180);
    update(200, 2);
    movePointer(260, 100);
    find<JButton>("laid_over")->touchDown({500, 20});
    root->touchDown({400, 100});    // stays pressed
    auto* edit = find<EditWidget>("edit");
    edit->touchDown(edit->getRect().getCenter());
    // Shift is not released, so the moves to the left select text and the selection is there to be
    // drawn.
    edit->keyPressed(Key::LeftShift);
    for (const int key : {Key::Left, Key::Left, Key::Left})
    {
        edit->keyPressed(key);
        edit->keyReleased(key);
    }
    update(16, 30);
    expectToBeSeen(*root);
}

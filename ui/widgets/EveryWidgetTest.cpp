#include "ui/TestScreen.h"
#include "ui/widgets/EditWidget.h"
#include "ui/widgets/JRadioButton.h"
#include "ui/widgets/RadialProgressBarWidget.h"
#include "ui/widgets/ScrollView.h"

#include <utility>

using EveryWidget = TestScreen;

// Look at the picture after any change of the widgets or of the look.
TEST_F(EveryWidget, isDrawnInEveryState)
{
    std::string layout;
    ASSERT_TRUE(files.readFile("ui/widgets/every_widget.xml", layout));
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
    edit->keyPressed(2305);
    for (const int key : {356, 356, 356})
    {
        edit->keyPressed(key);
        edit->keyReleased(key);
    }
    update(16, 30);
    draw();
    savePicture("every_widget");
}

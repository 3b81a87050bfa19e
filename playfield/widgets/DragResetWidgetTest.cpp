/*
 * Drives a DragResetWidget with touches and checks where a dropped knob raises the question and
 * where it glides home.
 */
#include "playfield/widgets/DragResetWidget.h"

#include "playfield/PlayfieldFixture.h"
#include "ui/JMessageBox.h"

using DragReset = PlayfieldFixture;

TEST_F(DragReset, asksOnlyWhenTheKnobIsLetGoNearItsTarget)
{
    // The hole spans 320 to 520, so its centre is 420; the knob's centre lies 20 right of `drop`.
    // Three tenths of 200 is 60, and the distance must be less: 341 gives 59 and asks, 340 gives
    // exactly 60 and does not.
    const struct
    {
        float drop;
        bool asks;
    } cases[] = {{340, false}, {341, true}, {400, true}, {459, true}, {460, false}, {0, false}};
    for (const auto& [drop, asks] : cases)
    {
        load(R"(<Widget><DragResetWidget width="800" height="100" reset="main_game_1" drag="knob" target="hole">
            <Widget name="knob" width="40" height="40"/><Widget name="hole" x="320" width="200" height="40"/>
            </DragResetWidget></Widget>)");
        messages.clear();
        root->touchDown({20, 20});
        root->touchMoved({400, 90});
        root->touchCancelled({400, 90});    // the player has turned to another window
        // The cancelled drag has to bring the knob home first, because the next touch grabs it
        // there again.
        update(16, 40);
        root->touchDown({20, 20});
        root->touchMoved({drop + 20, 90});
        EXPECT_EQ(find<Widget>("knob")->getPosition(), (ofPoint{drop, 0})) << drop;
        root->touchUp({drop + 20, 90});
        EXPECT_EQ(!messages.empty(), asks) << drop;
        update(16, 40);
        EXPECT_EQ(find<Widget>("knob")->getPosition().x, asks ? drop : 0) << drop;
    }
}

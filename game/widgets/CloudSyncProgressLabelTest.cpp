/*
 * Loads the label from a layout with one line nested and one line missing, then checks the texts
 * after setProgress.
 */
#include "game/widgets/CloudSyncProgressLabel.h"

#include "game/RegisterGame.h"
#include "ui/TestScreen.h"
#include "ui/widgets/Label.h"

struct CloudSyncProgressLabelTest : TestScreen
{
};

TEST_F(CloudSyncProgressLabelTest, tellsWhatIsInASave)
{
    registerGameWidgets();
    load(R"(<Widget><CloudSyncProgressLabel name="save"><Widget><Text name="main_game"/></Widget><Text name="quests"/>
            </CloudSyncProgressLabel></Widget>)");
    // "puzzles" has no child in this layout, so the 3 must pass without harm.
    find<CloudSyncProgressLabel>("save")->setProgress({1, -1, 3});
    EXPECT_EQ(find<Label>("main_game")->getText(), "1 element on the journey");
    EXPECT_EQ(find<Label>("quests")->getText(), "? elements in quests");
}

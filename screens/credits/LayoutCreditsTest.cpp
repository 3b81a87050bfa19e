#include "screens/credits/LayoutCredits.h"

#include "core/Services.h"
#include "playfield/PlayfieldFixture.h"
#include "ui/widgets/Label.h"

#include <gmock/gmock.h>

using testing::ElementsAre;
using testing::StartsWith;

class CreditsScreen : public PlayfieldFixture
{
protected:
    ~CreditsScreen() override { setServices(""); }

    void open() { PlayfieldFixture::open<LayoutCredits>("credits/credits.xml"); }
    std::string getStep()    // "Reaction", or who is named first
    {
        Widget* const stage = root->findChild("stage");
        const auto* const name = stage->findChildOf<Label>("name1");
        return stage->findChild("Reaction") ? "Reaction" : name ? name->getText() : "";
    }
    std::string tapAndSee()
    {
        click(width / 2, height / 2);
        update(16, 2);
        return getStep();
    }
};

TEST_F(CreditsScreen, tellsOfOneAfterTheOtherAndBeginsAnew)
{
    device.files[getDataPath("credits/credits.xml")] = R"(<Credits>
        <Credit title="T" xml="credits/letters.xml" e1="Book" e2="Rainbow"><Name value="ADA"/></Credit>
        <Credit title="T" xml="credits/letters.xml" e1="Book" e2="Rainbow" create_if="$config.extra = 1">
            <Name value="EVE"/></Credit>
        <Credit title="T" xml="credits/letters.xml" e1="Book"><Name value="INCOMPLETE"/></Credit>
        <Credit title="T" xml="credits/letters.xml" e1="Bird" e2="Wind"><Name value="BOB"/></Credit></Credits>)";
    open();
    EXPECT_EQ(getStep(), "Reaction");
    EXPECT_TRUE(find<Widget>("field")->isVisible());
    update(16, 70);    // the elements have met
    EXPECT_EQ(getStep(), "ADA");
    EXPECT_FALSE(find<Widget>("field")->isVisible());
    update(16, 310);    // five seconds later
    EXPECT_EQ(getStep(), "Reaction");
    EXPECT_EQ(tapAndSee(), "BOB");
    EXPECT_EQ(tapAndSee(), "Reaction");
    EXPECT_EQ(tapAndSee(), "ADA");
    close();
}

TEST_F(CreditsScreen, leadsToTheSupportPageWhereThereIsOne)
{
    open();
    EXPECT_FALSE(find<JButton>("feedback_please")->isVisible());
    setServices("support_url https://example.com/help");
    open();
    EXPECT_TRUE(find<JButton>("feedback_please")->isVisible());
    find<JButton>("feedback_please")->click();
    config.setString("support_url", "https://example.com/moved");    // as the game server says
    find<JButton>("feedback_please")->click();
    const auto& opened = dynamic_cast<const FakeDevice&>(*Device::instance()).openedUrls;
    EXPECT_THAT(opened, ElementsAre(StartsWith("https://example.com/help?"), StartsWith("https://example.com/moved?")));
}

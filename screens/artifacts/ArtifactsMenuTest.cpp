#include "screens/artifacts/ArtifactsMenu.h"
#include "online/RegisterOnline.h"
#include "online/promo/PromoManager.h"
#include "platform/http/ofxHttpUtils.h"
#include "playfield/PlayfieldFixture.h"
#include "screens/RegisterScreens.h"
#include "ui/widgets/Label.h"

#include <gmock/gmock.h>

// The menu as it is in the game: one artifact is made, one is a riddle, all others are hidden.
class ArtifactsMenus : public PlayfieldFixture
{
protected:
    ArtifactsMenus()
    {
        registerScreenTypes();
        made = artifacts->getArtifactNames()[0];
        riddle = artifacts->getArtifactNames()[1];
        artifacts->getArtifact(made)->opened = true;
        for (const std::string& element : artifacts->getArtifact(riddle)->elements)
            flow->getGame("main_game_1")->openElement(element);
    }
    ~ArtifactsMenus() override
    {
        close();
        root.reset();
        layouts.purgeUnusedLayouts();
        layouts.deleteReleased();
    }

    ArtifactsMenu& openMenu(const std::string& screenShape = "16x9")
    {
        shape = screenShape;
        layouts.loadLayouts("layouts.xml");
        return open<ArtifactsMenu>("artifacts_menu/artifacts_menu.xml");
    }
    std::string getAspectPath(const std::string& path) const override
    {
        return getDataPath("aspect/" + shape + "/" + path);
    }
    JButton* findSlot(const std::string& id) { return find<JButton>(id); }
    std::string getLook(const std::string& id)
    {
        std::string look;
        for (const char* part : {"artifact", "light", "lock"})
            if (findSlot(id)->findChild(part)->isVisible())
                look += look.empty() ? part : std::string(" ") + part;
        return look;
    }
    std::string getDescribed()
    {
        std::string described;
        for (const char* side : {"left", "right"})
            if (!find<Widget>(side)->getChildren().empty())
                described += side;
        return described;
    }
    bool isShown(const char* name) { return find<Widget>(name)->isVisible(); }
    bool hasLock(const char* place) { return find<Widget>(place)->findChild("icon_locked")->isVisible(); }

    std::string shape = "16x9";
    std::string made, riddle;
};

TEST_F(ArtifactsMenus, showWhatIsMadeWhatIsARiddleAndWhatIsHidden)
{
    openMenu();
    const std::string last = artifacts->getArtifactNames().back();
    EXPECT_EQ(getLook(made), "artifact");
    EXPECT_EQ(getLook(riddle), "artifact light");
    EXPECT_EQ(getLook(last), "lock");
    EXPECT_EQ(find<Label>("solved")->getText(), "1/" + std::to_string(artifacts->getArtifactNames().size()));

    findSlot(last)->click();
    EXPECT_THAT(messages, testing::ElementsAre("ART_IS_LOCKED_MSG"));
    findSlot(riddle)->click();
    EXPECT_EQ(layoutChanges.back().first, "Artifacts");
    EXPECT_EQ(messageQueue.getMessage("artifactID"), riddle);
}

TEST_F(ArtifactsMenus, leadFromTheAdvertisementAmongThemToItsPageWhenThereIsOne)
{
    registerOnlineTypes();
    files.files[getDataPath("data/artifacts.xml")] = "<Artifacts><Artifact id='artifact_promo'/></Artifacts>";
    artifacts.emplace();
    openMenu();
    EXPECT_TRUE(findSlot("artifact_promo")->findChild("lock")->isVisible());
    findSlot("artifact_promo")->click();
    EXPECT_THAT(messages, testing::ElementsAre("ART_IS_LOCKED_MSG"));

    files.files["save/promo_resources/1/1/a.png"] = "a picture";
    files.files["save/promo_manager_settings.json"] = R"({"promo": [{"id": 1, "promo_type": "artefact", "content": [
        {"type": "file", "name": "artefact_promo_image", "version": 1, "path": "/", "filename": "a.png"},
        {"type": "url", "name": "promo_link", "url": "https://garden.example"}]}]})";
    ofxHttpUtils requests;
    const PromoManager promotions;
    openMenu();
    findSlot("artifact_promo")->click();
    EXPECT_THAT(files.openedUrls, testing::ElementsAre("https://garden.example"));
    EXPECT_EQ(messages.size(), 1);
    EXPECT_TRUE(layoutChanges.empty());
}

TEST_F(ArtifactsMenus, showWhichPlacesAreOpen)
{
    flow->unlockGame("main_game_2");    // open for good, also when the hill starts over
    openMenu();
    EXPECT_FALSE(hasLock("main_game_2"));
    EXPECT_TRUE(hasLock("main_game_3"));
}

TEST_F(ArtifactsMenus, tellAboutAnArtifactOnTheOtherSideUntilThePlayerGoesBack)
{
    ArtifactsMenu& menu = openMenu();
    findSlot(made)->click();
    EXPECT_EQ(getDescribed(), "right");
    EXPECT_FALSE(isShown("group_right"));

    close();
    EXPECT_EQ(getDescribed(), "");
    menu.willAppear();
    EXPECT_EQ(getDescribed(), "right") << "as the player has left it";
    menu.handleCommand("back", {});
    EXPECT_EQ(getDescribed(), "");
    EXPECT_TRUE(isShown("group_right"));
    EXPECT_TRUE(layoutChanges.empty());
    menu.handleCommand("back", {});
    EXPECT_EQ(layoutChanges.back().first, "back");

    close();
    const std::string last = artifacts->getArtifactNames().back();
    artifacts->getArtifact(last)->opened = true;
    messageQueue.addMessage("opened_artifact", last);
    menu.willAppear();
    EXPECT_EQ(getDescribed(), "left") << "the one that was just made stands on the right";
}

TEST_F(ArtifactsMenus, tellAboutAnArtifactOnAScreenOfItsOwnWhereThereIsNoOtherSide)
{
    ArtifactsMenu& menu = openMenu("3x4");
    findSlot(made)->click();
    EXPECT_EQ(layoutChanges.back().first, "ArtifactsDesc");
    EXPECT_EQ(messageQueue.getMessage("artifactID"), made);

    layoutChanges.clear();
    menu.didAppear();
    EXPECT_TRUE(layoutChanges.empty()) << "the player came back from there";
}

#include "minigames/MatchElements.h"

#include "game/GameFixture.h"
#include "game/state/Game.h"

#include <gmock/gmock.h>

using testing::ElementsAre;

struct MatchElementsTest : testing::Test, GameFixture
{
    MatchElementsTest()
    {
        write("quorvane.xml", "<Game><Package name='match' file='match.xml' unlocked='1'/></Game>");
        writeEpisode("match", "",
                     "<Element group='Things'>Fire</Element><Element group='Things'>Water</Element><Element "
                     "group='Things'>Steam</Element><Element group='Things'>Stone</Element>"
                     "<Element group='Things' adult='1'>Vodka</Element>",
                     "Water, Fire, Steam, Vodka\nFire, Fire, Stone\nFire, Stone, Water, Steam, Stone, Fire\n"
                     "Stone, Water, Steam\n");
        start().setCurrentGame("match");
    }

    Game& game() { return *flow->getCurrentGame(); }
};

TEST_F(MatchElementsTest, onlyTwoDifferentElementsReactAndGiveUpToThree)
{
    std::vector<std::string> texts;
    for (const RozevOrezReaction& reaction : getMatchReactions(game()))
        texts.push_back(reaction.source1 + "+" + reaction.source2 + "=" + reaction.result1 + "," + reaction.result2 +
                        "," + reaction.result3);
    EXPECT_THAT(texts, ElementsAre("Fire+Stone=Fire,Steam,Stone", "Fire+Water=Steam,Vodka,", "Stone+Water=Steam,,"));
}

TEST_F(MatchElementsTest, childrenSeeNothingForAdults)
{
    const MatchElements elements = getMatchElements(game());
    const std::vector<RozevOrezReaction> reactions = getMatchReactions(game());
    EXPECT_TRUE(isAllowed(elements, "Vodka") && isAllowed(elements, "Nothing"));
    EXPECT_TRUE(areResultsAllowed(elements, reactions[1]));

    config.setBool("options_kids_safe", true);
    EXPECT_TRUE(isAllowed(elements, "Steam"));
    EXPECT_FALSE(isAllowed(elements, "Vodka") || isAllowed(elements, "Nothing"));
    EXPECT_FALSE(areResultsAllowed(elements, reactions[1]));
    EXPECT_TRUE(areResultsAllowed(elements, reactions[2]));
}

TEST_F(MatchElementsTest, aReactionIsMadeInTheMatchGamesOwnPackage)
{
    applyReactionToMainGame(game(), getMatchReactions(game())[2]);
    EXPECT_EQ(game().getMadeCount({"Stone", "Water"}), 1);
    EXPECT_TRUE(game().getElement("Steam")->count > 0);
}

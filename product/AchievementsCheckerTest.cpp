/*
 * Plays the real game data from end to end and checks that the medals can be earned. play() makes
 * reactions until nothing is left to make, and react() does one of them through the playfield and
 * reports a new element, as the achievements need it. The shorter tests set up single states by
 * hand and ask for a check by sending an event.
 */
#include "playfield/PlayfieldFixture.h"
#include "playfield/ReactionAttempt.h"
#include "product/RegisterProduct.h"
#include "progression/achievements/AchievementsMng.h"

// Somebody who tries everything, in the game as it is.
class Journey : public PlayfieldFixture
{
protected:
    Journey()
    {
        registerQuorvaneGameTypes();
        achievements.emplace();
    }
    // The registry is reached through a function and not owned by the fixture, so the checker's
    // entry is taken out for the tests that follow.
    ~Journey() override { factoryRegistry().erase("achievements_checker"); }

    void play(const std::string& package)
    {
        flow->setCurrentGame(package);
        flow->script.completePendingCommand();    // a quest begins with a scene
        Game& game = *flow->getCurrentGame();
        game.savePath.clear();    // a save after each reaction takes its time
        // Goes through the table until a whole pass makes nothing: a reaction may need an element
        // that comes from a row further down. react() stands left of the ||, otherwise the first
        // success would skip the rest of the pass.
        for (bool isNew = true; isNew;)
        {
            isNew = false;
            for (const LogicReactionInfo& reaction : game.getReactionTable())
                isNew = (game.getMadeCount(reaction.source) == 0 && react(reaction.source)) || isNew;
        }
        flow->script.run();
        EXPECT_TRUE(game.completed) << package;
    }
    bool react(const ReactionSource& source)
    {
        const Game::ElementMap& known = flow->getCurrentGame()->getOpenedElements();
        const std::string &first = *source.names.begin(), &second = *source.names.rbegin();
        if (!known.contains(first) || !known.contains(second))
            return false;
        // The size is noted before the attempt, because known is a reference and is expected to
        // grow with it.
        const size_t knownBefore = known.size();
        EXPECT_EQ(attemptReaction({first, {}}, {second, {}}, nullptr), AttemptOutcome::Reaction) << first << second;
        if (known.size() > knownBefore)
            sendEvent("event_element_discovered");
        return true;
    }

    std::optional<AchievementsMng> achievements;
};

TEST_F(Journey, earnsEveryAchievement)
{
    for (const char* first : {"main_game_1", "quest_1"})
        for (const std::string& package : flow->packageList.getChain(first, true))
            play(package);
    for (const auto& [id, achievement] : achievements->getAchievements())
        EXPECT_TRUE(achievement.done || id.starts_with("go_to_")) << id << " " << achievement.name;
}

TEST_F(Journey, rewardsWhoeverMakesTheSameElementForTheThirdTime)
{
    flow->setCurrentGame("main_game_1");
    for (const int time : {1, 2, 3})
    {
        react({"Fire", "Earth"});
        EXPECT_EQ(achievements->isAchievementDone("605872"), time == 3) << time;
    }
}

TEST_F(Journey, leadsPastHumansWithoutAMedalForFindingThem)
{
    // main_game_2 has to come first: there isFound() turns the element down as one given at the
    // start. The other way round, the medal from main_game_1 would still be there in the second
    // round.
    for (const char* part : {"main_game_2", "main_game_1"})
    {
        flow->setCurrentGame(part);
        flow->getCurrentGame()->openElement("Human");
        sendTextEvent("event_check_achievement", nullptr, "");
        EXPECT_EQ(achievements->isAchievementDone("605762"), part == std::string("main_game_1"));
    }
}

TEST_F(Journey, isAchievedWithFewHintsOnlyWhenAllOfItIsFinished)
{
    const auto isAchieved = [this]
    {
        sendTextEvent("event_check_achievement", nullptr, "");
        return achievements->isAchievementDone("605942");
    };
    for (const std::string& package : flow->packageList.getChain("main_game_1", true))
        flow->getGame(package)->completed = true;
    Game& hill = *flow->getGame("main_game_1");
    // Nine hints in one game already exceed the limit for the whole journey, which is below 3.
    hill.set("HINT_USED", "9");
    EXPECT_FALSE(isAchieved());

    flow->resetGame("main_game_1");    // its hints are forgotten with it
    EXPECT_FALSE(isAchieved());
    // hill is used again after the reset, so resetGame() must keep the same object.
    hill.completed = true;
    EXPECT_TRUE(isAchieved());
}

// How long the rules take in a game of 10,000 elements and 100,000 reactions, far more than the largest episode.
#include "core/Config.h"
#include "core/Random.h"
#include "game/GameFixture.h"

#include <chrono>
#include <cstdio>

namespace
{
constexpr int elementCount = 10'000, reactionCount = 100'000;

class LargeGame : public GameFixture
{
public:
    LargeGame()
    {
        std::string elements, reactions;
        for (int i = 0; i < elementCount; ++i)
            elements += "<Element group=\"Group " + std::to_string(i % 200) + "\">" + nameOf(i) + "</Element>\n";
        for (int i = 0; i < reactionCount; ++i)
            reactions +=
                nameOf(i % elementCount) + ", " + nameOf(partnerOf(i)) + ", " + nameOf(i * 7 % elementCount) + "\n";
        write("quorvane.xml", R"(<Game><Package name="large" file="large.xml" unlocked="1"/></Game>)");
        writeEpisode("large", "<Start><Element>" + nameOf(0) + "</Element></Start>", elements, reactions);
    }

    static std::string nameOf(int element) { return "Element " + std::to_string(element * 7919 % elementCount); }
    static int partnerOf(int reaction) { return (reaction + reaction / elementCount * 37) % elementCount; }
    static ReactionSource sourceOf(int reaction)
    {
        return {nameOf(reaction % elementCount), nameOf(partnerOf(reaction))};
    }
};

template <class Action> double millisecondsOf(int rounds, Action action)
{
    const auto start = std::chrono::steady_clock::now();
    for (int round = 0; round < rounds; ++round)
        action(round);
    return std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - start).count() / rounds;
}
}

int main()
{
    LargeGame game;
    std::printf("model-load: %.0f ms\n", millisecondsOf(1, [&](int) { game.start().setCurrentGame("large"); }));
    Game& played = *game.flow->getCurrentGame();

    std::vector<ReactionSource> sources;
    for (int i = 0; i < 10'000; ++i)
        sources.push_back(LargeGame::sourceOf(randomDraw() * 3 % reactionCount));
    std::size_t results = 0;
    const double lookup = millisecondsOf(
        200'000, [&](int i) { results += played.findReactionResult(sources[i % sources.size()]).names.size(); });
    std::printf("model-lookup: %.0f ns\n", lookup * 1e6);

    // A player who has found and made nearly everything, and so has the largest save.
    for (int i = 0; i < reactionCount; ++i)
        played.setMadeCount(LargeGame::sourceOf(i), 1);
    for (int i = 0; i < elementCount - 10; ++i)
        played.openElement(LargeGame::nameOf(i));
    std::printf("model-hint: %.2f ms\n",
                millisecondsOf(20, [&](int) { results += played.findHintReaction().source.names.size(); }));
    std::printf(
        "model-reaction: %.2f ms\n",
        millisecondsOf(20, [&](int i) { game.flow->makeReaction(sources[i], played.findReactionResult(sources[i])); }));
    return results == 0;
}

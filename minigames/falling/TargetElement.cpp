/*
 * Picks a bonus element that takes a given number of reactions to make, and has the layout show or
 * hide it. choose() works outwards from the known elements in layers and stores its pick in name.
 * show() sends that name to the slot and can be called again later without a new choice.
 */
#include "minigames/falling/TargetElement.h"

#include "core/Config.h"
#include "core/Random.h"
#include "minigames/falling/IMTGame.h"
#include "minigames/falling/SlotEvent.h"

#include <algorithm>
#include <iterator>
#include <set>

void TargetElement::choose(const std::vector<std::string>& known, const std::vector<RozevOrezReaction>& reactions)
{
    const bool kidsSafe = config().getBool("options_kids_safe");
    const auto isPossible = [&](const RozevOrezReaction& reaction)
    {
        return !kidsSafe || std::ranges::all_of(reaction.getResults(), [&](const std::string* result)
                                                { return result->empty() || game.findElement(*result); });
    };

    std::set<std::string> reached(known.begin(), known.end()), layer;
    // Suppose A and B are known, A+B makes C and A+C makes D. The first round finds the layer {C};
    // the second adds C to reached and finds {C, D}. Taking reached away leaves D, which needs
    // exactly two reactions.
    for (int i = 0; i < depth && (i == 0 || !layer.empty()); ++i)
    {
        reached.merge(layer);
        layer.clear();
        for (const RozevOrezReaction& reaction : reactions)
            if (reached.contains(reaction.source1) && reached.contains(reaction.source2) && isPossible(reaction))
                layer.insert({reaction.result1, reaction.result2, reaction.result3});
        layer.erase("");
    }

    std::vector<std::string> targets;
    std::ranges::set_difference(layer, reached, std::back_inserter(targets));
    name = targets.empty() ? "" : pickRandom(targets);
    sendEvent(name.empty() ? "e_mt_hide_bonus" : "e_mt_show_bonus", this);
    if (!name.empty())
        show();
}

void TargetElement::show()
{
    constexpr int shownPoints = 150;
    sendToSlot("e_mt_bonus_ele", this, name, std::to_string(shownPoints));
}

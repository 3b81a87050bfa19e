/*
 * Draws one of the child buttons by weight and keeps a clicked one out of the draw for a time.
 * Loading collects the buttons and hides them; pickButton() then shows one and makes this object
 * its delegate. A click stores an end time in the config under the button's name, where
 * getChance() finds it at the next draw, and is passed on to `outerDelegate`.
 */
#include "playfield/widgets/PromoButtonSelector.h"

#include "core/Clock.h"
#include "core/Config.h"
#include "core/Random.h"
#include "core/Strings.h"

#include <algorithm>
#include <utility>

namespace
{
const std::string endTimeKey = "promo_universe_end_time_", waitKey = "promo_universe_button_timeout";

uint32_t getWait(const std::string& name)
{
    // A button's own wait comes first; 0 means that the common one holds.
    const uint32_t own = config().getInt(waitKey + "_" + name);
    return own != 0 ? own : config().getInt(waitKey);
}

// A clock that was set back does no harm.
bool isAway(const std::string& name)
{
    // The difference is taken in signed 64 bits, so an end time in the past comes out negative
    // instead of wrapping round.
    const int64_t left = int64_t{config().getInt(endTimeKey + name)} - currentTime();
    // More left than the whole wait means the clock went back. Clicked at 10000 with a wait of
    // 3600, the end is 13600; at 5000 there are 8600 left, so the button is not away.
    return left > 0 && left <= getWait(name);
}
}

void PromoButtonSelector::loadFromXml(const std::string& basePath, const TiXmlElement* element)
{
    JButton::loadFromXml(basePath, element);
    // A second load must not add the same buttons again.
    if (std::exchange(isCollected, true))
        return;
    for (Widget* const child : getChildren())
        if (auto* const button = dynamic_cast<JButton*>(child))
        {
            button->setVisible(false);
            candidates.push_back(button);
        }
}

int PromoButtonSelector::getChance(JButton& button) const
{
    return isAway(button.getName()) || !button.evaluateShowIf() ? 0 : ofToInt(getPropertyOr(&button, "chance", "1"));
}

bool PromoButtonSelector::pickButton()
{
    std::vector<int> chances;
    std::ranges::transform(candidates, std::back_inserter(chances), [this](JButton* b) { return getChance(*b); });
    const auto shown = std::ranges::find(candidates, current);
    if (shown != candidates.end())
    {
        current->setVisible(false);
        int& ownChance = chances[shown - candidates.begin()];
        // The button shown last sits out only if another can be drawn: weights 3 and 1 become 0
        // and 1, but 3 and 0 stay, and the same button returns.
        if (std::ranges::count_if(chances, [](int chance) { return chance > 0; }) > 1)
            ownChance = 0;
    }

    const int drawn = randomByWeight(chances);
    // A negative index means that nothing could be drawn.
    current = drawn < 0 ? nullptr : candidates[drawn];
    if (!current)
        return false;
    current->setVisible(true);
    current->delegate = this;
    return true;
}

void PromoButtonSelector::buttonClicked(JButton* button)
{
    const std::string& name = button->getName();
    config().setInt(endTimeKey + name, static_cast<uint32_t>(currentTime()) + getWait(name));
    sendStatistic("STAT_PROMO_UNIVERSE_BUTTON_CLICK", name);
    if (outerDelegate)
        outerDelegate->buttonClicked(button);
}

/*
 * Counts opened elements of the game on the table and puts the number into a localized text. This
 * happens once per appearance, before the label itself appears, so later moves do not change it.
 * Without a game the number is 0.
 */
#include "shop/widgets/FrameCount.h"

#include "core/LocalizedText.h"
#include "core/Strings.h"
#include "core/Xml.h"
#include "game/state/GameFlow.h"

#include <algorithm>

static int64_t countMarked(const std::string& frames)
{
    const Game* const game = gameFlow() ? gameFlow()->getGameOnTable() : nullptr;
    if (!game)
        return 0;
    const auto isMarked = [&frames](const auto& entry)
    {
        const Game::ElementInfo& element = *entry.second;
        // "gray" counts the final elements. Any other name counts those without a pair, except
        // final ones while final marking is active.
        return frames == "gray" ? element.isFinal : !element.hasPair && !(element.isFinal && isFinalMarkingActive());
    };
    return std::ranges::count_if(game->getOpenedElements(), isMarked);
}

void FrameCount::loadFromXml(const std::string& basePath, const TiXmlElement* element)
{
    Label::loadFromXml(basePath, element);
    frames = getXmlAttribute(element, "frames", frames);
    textKey = getXmlAttribute(element, "text", textKey);
}

void FrameCount::willAppear()
{
    setText(false, formatString(localizedText(textKey), std::to_string(countMarked(frames))));
    Label::willAppear();
}

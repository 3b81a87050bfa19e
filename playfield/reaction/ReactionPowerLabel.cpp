#include "playfield/reaction/ReactionPowerLabel.h"

#include "core/Config.h"
#include "core/EventDispatcher.h"
#include "core/LocalizedText.h"
#include "core/Strings.h"
#include "game/state/Light.h"
#include "ui/widgets/Label.h"

#include <algorithm>

void ReactionPowerLabel::start(Label* newLabel, int reactionCost, double flightDuration)
{
    label = newLabel;
    if (!label)
        return;

    label->add("format", label->getText());    // what the layout says, until the first number takes its place
    format = label->get("format");
    cost = reactionCost;
    duration = flightDuration;
    startPower = cost + static_cast<int>(getLightPower());
    show(startPower);
}

// It counts during the last third of the flight.
void ReactionPowerLabel::update(double elapsedMs)
{
    const double third = duration / 3;
    if (!label || elapsedMs < 2 * third)
        return;
    const double progress = std::min((elapsedMs - 2 * third) / third, 1.0);
    const int power = static_cast<int>(startPower - cost * progress);
    if (power == shownPower)
        return;
    show(power);
    sendEvent("pentagram_power_changed_d", nullptr, &shownPower);
}

void ReactionPowerLabel::show(int power)
{
    shownPower = power;
    if (format.empty())
        return;

    const int alarm = ofToInt(getPropertyOr(label.get(), "alarm", "5"));
    label->add("baseColor", unsignedToString(label->getTextColor()));
    const std::string color =
        power > alarm ? label->get("baseColor") : getPropertyOr(label.get(), "alarmColor", "4294901760");    // red
    const int divisor = std::max(static_cast<int>(getLightCost()), 1);

    label->setText(false, formatString(localizedText(format), intToString(power / divisor)));
    label->setColor(stringToUInt(color));
    label->setVisible(config().getInt("initgame_params_light_type") != 3);
}

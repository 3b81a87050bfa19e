/*
 * Runs the common part of a reaction's animation, while a subclass supplies the flight of the
 * elements. Appearing fixes the duration from the light that is left and starts effectors timed by
 * it; each frame then lets the trails follow the elements, which they find by the names "0" and
 * "1" that the flight has to give. The screen ends when its effectors have run out: the burst is
 * removed first, and control is handed over once it is gone.
 */
#include "playfield/reaction/BaseLayoutReaction.h"

#include "core/Config.h"
#include "core/Strings.h"
#include "game/state/GameFlow.h"
#include "game/widgets/BaseElementImage.h"
#include "media/sound/SoundManager.h"
#include "ui/animation/Actions.h"
#include "ui/animation/ParticleWidget.h"
#include "ui/animation/WidgetEffectors.h"
#include "ui/widgets/JImage.h"
#include "ui/widgets/Label.h"

#include <algorithm>

namespace
{
// The less light there is, the longer the elements take.
double getFlightDuration()
{
    // Signed, because power above the maximum would wrap around as unsigned. With 60 missing the
    // flight takes 1000 + 20 * 60 = 2200 ms; with 50 or more in excess the floor of 1 keeps it
    // positive.
    const int missingLight = static_cast<int>(getLightMaxPower()) - static_cast<int>(getLightPower());
    return std::max(1000.0 + 20 * missingLight, 1.0);
}
}

// Appearing

void BaseLayoutReaction::willAppear()
{
    ReactionPlayback::willAppear();
    // Set before the setup calls, which use it as the delay or length of their effectors.
    duration = getFlightDuration();
    elapsed = 0;

    setupFlight(message);
    setupParticles();
    setupPentagram();
    setupPowerLabel();
    playSoundIfEnabled("flight");
}

void BaseLayoutReaction::setupParticles()
{
    const ofPoint centre = getMeetingPoint();
    auto* left = findChildOf<ParticleWidget>("ps_left_element");
    auto* right = findChildOf<ParticleWidget>("ps_right_element");
    for (ParticleWidget* trail : {left, right})
        if (trail)
            trail->setPosition(centre);

    // The burst goes into the parent of the left trail, so without that trail there is none.
    if (left)
    {
        auto burst = std::make_unique<ParticleWidget>("ps_center", getPropertyOr(this, "particleSystemName", ""));
        burst->setVisible(false);
        burst->setLifetime(100);
        burst->willAppear();
        burst->setPosition(centre);
        addEffector(makeVisibleAtTheEnd(burst.get(), true));
        left->getParent()->adopt(std::move(burst));
    }
    if (Widget* reaction = findChild("reaction", true))
        addEffector(std::make_unique<EffectorWidgetAlpha>(reaction, 0, 1 / 3.0f, 0, 1));

    auto flash = std::make_unique<ActionPlaySound>("flash");
    flash->delay = duration;
    addEffector(std::move(flash));
}

void BaseLayoutReaction::setupPentagram()
{
    const uint32_t power = getLightPower();
    // Power of 40 and more gives 1, 20 to 39 gives 2, less gives 3; light type 2 at power 25 loads
    // "interface/pentagram_02_2.png".
    const int level = power >= 40 ? 1 : power >= 20 ? 2 : 3;
    if (auto* image = findChildOf<JImage>("reaction_pentagram"))
    {
        pentagram = holdImage(formatString("interface/pentagram_0%d_%d.png", getLightType(), level));
        image->setImage(pentagram.get());
    }
}

void BaseLayoutReaction::setupPowerLabel()
{
    const int lowByte = 0xFF;
    // Just the lowest byte of the cost is passed on: 0x0105 becomes 5.
    powerLabel.start(findChildOf<Label>("power"), message.cost & lowByte, duration);
}

ofPoint BaseLayoutReaction::getMeetingPoint()
{
    const Widget* centre = findChild("center", true);
    return centre ? centre->getPosition() : ofPoint();
}

std::unique_ptr<Effector> BaseLayoutReaction::makeVisibleAtTheEnd(Widget* widget, bool visible) const
{
    auto effector = std::make_unique<EffectorWidgetSetVisible>(visible);
    effector->delay = duration;
    effector->setTarget(widget);
    return effector;
}

void BaseLayoutReaction::addNamedEffector(const std::string& name, std::unique_ptr<Effector> effector)
{
    effectors.addNamedEffector(std::move(effector), name);
}

void BaseLayoutReaction::didDisappear()
{
    powerLabel = {};
    ReactionPlayback::didDisappear();
}

// Frames

void BaseLayoutReaction::update(double elapsedMs)
{
    ReactionPlayback::update(elapsedMs);
    elapsed += elapsedMs;

    placeTrail("ps_left_element", "0");
    placeTrail("ps_right_element", "1");
    powerLabel.update(elapsed);

    if (!effectors.isEmpty())
        return;
    // Marking merely requests the removal, so the name is looked up again in the next frame, and
    // the handing over waits until it is not found.
    if (Widget* burst = findChild("ps_center", true))
        burst->markedForRemoval = true;
    else
        handOver();
}

void BaseLayoutReaction::placeTrail(const std::string& trailName, const std::string& elementName)
{
    auto* trail = findChildOf<ParticleWidget>(trailName);
    const auto* element = findChildOf<BaseElementImage>(elementName);
    if (!trail || !element)
        return;
    trail->setPosition(element->getPosition() + element->transform.getPivot());
    // Once the end of the flight has hidden the element, its trail goes too.
    if (trail->isVisible() != element->isVisible())
        trail->setVisible(element->isVisible());
}

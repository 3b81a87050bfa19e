/*
 * Works through the planet's news: start() shows one element, and update() calls goOn() for the
 * next. What is on show is kept in shown with its own effect chain, and isBusy() means that this
 * list isn't empty. In the close modes the camera flies first, and the chain stands still until it
 * has arrived. When goOn() leaves the list empty, isRunning falls and e_shower_finish goes out.
 * During the intro update() only advances the effects and never calls goOn().
 */
#include "planet/view/PlanetElementShower.h"

#include "core/Clock.h"
#include "core/EventDispatcher.h"
#include "core/Strings.h"
#include "game/OpenedElementsManager.h"
#include "planet/model/PlanetLogic.h"
#include "planet/view/PlanetImage.h"
#include "ui/animation/Actions.h"
#include "ui/animation/ParticleWidget.h"
#include "ui/animation/WidgetEffectors.h"

#include <algorithm>
#include <cmath>

bool PlanetElementShower::isRunning = false;

namespace
{
constexpr int mostOneByOne = 3;
constexpr double quickMs = 250;
// Serves both as the mask that clears a colour's alpha and as a fully transparent white.
constexpr uint32_t withoutAlpha = 0x00FFFFFF;

float pulseOnce(float t)
{
    return std::abs(std::sin(pi * t));
}

// Peaks at 1/6, 1/2 and 5/6 of the time and is back at 0 at the end.
float pulseThrice(float t)
{
    return std::abs(std::sin(3 * pi * t));
}

void addShow(EffectorChain& effects, Widget* widget, bool visible)
{
    auto step = std::make_unique<EffectorWidgetSetVisible>(visible);
    step->target = widget;
    effects.addEffector(std::move(step));
}

// A burst that waits, unseen, for its moment.
ParticleWidget* addBurst(Widget& parent, const std::string& name, const std::string& file, double lifetimeMs,
                         const ofPoint& position, float scale)
{
    auto made = std::make_unique<ParticleWidget>(name, file);
    made->setLifetime(lifetimeMs);
    made->setVisible(false);
    made->willAppear();
    made->didAppear();
    made->setPosition(position);
    made->setScale(scale);
    return parent.adopt(std::move(made), 0);
}

// Only the key is put in lower case, so the name has to come in lower case to match.
const Game::ElementInfo* findOpened(const std::string& name)
{
    const OpenedElementsManager* const opened = getOpenedElements();
    if (!opened)
        return nullptr;
    const auto isMeant = [&](const auto& entry) { return toLower(entry.first) == name; };
    const auto entry = std::ranges::find_if(opened->getElements(), isMeant);
    return entry == opened->getElements().end() ? nullptr : &entry->second;
}
}

void PlanetElementShower::start(Mode wanted)
{
    if (isBusy())
        return;
    // Three new elements are still shown one by one, four turn OneByOne into Quick. Cinema is
    // never changed.
    mode = wanted == OneByOne && getPlanet()->countNewElements() > mostOneByOne ? Quick : wanted;
    showNext();
    if (mode == Quick)
    {
        control.getScaler().setLevel(1000, -1);
        control.getRotate().rotateTo(0, 1000, false);
        control.getMover().centre(1);    // it may have moved while it introduced itself
    }
    // Stays false if there was nothing to show; no finish event follows from here.
    isRunning = isBusy();
}

void PlanetElementShower::showNext()
{
    PlanetLogic& logic = *getPlanet();
    const bool intro = logic.introMode;
    PlanetElement* const element = logic.findNews();
    if (!element)
        return;

    // Stamped before the checks below, so an element without a picture, or one marked for the
    // intro, gets its time too.
    element->shownTime = currentTime();
    if (element->introMark && !intro)
        return;
    if (!element->introMark && mode != Cinema)    // which shows again what was seen long ago
        logic.save();
    PlanetImage* const picture = control.getPlanet() ? control.getPlanet()->findPicture(element->name) : nullptr;
    if (!picture)
        return;

    // The steps outside the intro add up to 4 s in OneByOne (500 + 500 + 2000 + 1000 ms), 3.5 s in
    // Quick without the sparks, and 2 s in Cinema without the glow.
    auto effects = std::make_unique<EffectorChain>();
    if (mode != Quick && !intro)
        addSparks(*picture, *effects);
    // Starts from the stored colour, since the current one may be left over from a fade.
    // 0xFF80C0FF, for example, fades in from 0x0080C0FF.
    const uint32_t full = getStoredColor(*picture), clear = full & withoutAlpha;
    picture->setColor(clear);
    effects->addEffector(std::make_unique<ActionColor>(picture, clear, full, 500));
    if (mode != Cinema)
        addGlow(*picture, *effects, intro);
    if (intro)
        effects->addEffector(std::make_unique<ActionColor>(picture, full, clear, 500));
    else
        effects->addEffector(std::make_unique<ActionWait>(1000));

    // Comes after the clear colour is set, so the picture doesn't flash up at full strength before
    // its fade.
    picture->setVisible(true);
    if (mode != Quick)
        flyTo(*picture);
    shown.push_back({picture, std::move(effects)});
    elapsed = 0;

    if (const Game::ElementInfo* const found = findOpened(element->name))
        sendEvent("e_planet_cinema_show_element", this, found);
}

void PlanetElementShower::addSparks(PlanetImage& picture, EffectorChain& effects)
{
    Widget& planet = *control.getPlanet();
    addShow(effects,
            addBurst(planet, "efx_appear", "/particles/planet_create_element_3.ps", 1, findOnPlanet(picture), 0.4f),
            true);
    effects.addEffector(std::make_unique<ActionWait>(500));
    addShow(effects,
            addBurst(picture, "efx_show", "/particles/planet_create_element_2.ps", 1000,
                     picture.getBounds().getCenter(), 0.5f),
            true);
}

// The glow is a child of the picture, hidden until its step in the chain, and the chain's last
// glow step marks it for deletion.
void PlanetElementShower::addGlow(PlanetImage& picture, EffectorChain& effects, bool once)
{
    std::unique_ptr<PlanetImage> made = picture.createCopy("glow");
    made->additiveBlending = true;
    made->setVisible(false);
    made->willAppear();
    PlanetImage* const glow = picture.adopt(std::move(made), 0);
    glow->setColor(withoutAlpha);

    addShow(effects, glow, true);
    effects.addEffector(std::make_unique<ActionColor>(glow, withoutAlpha, 0xFFFFFFFF, once ? 1000 : 2000,
                                                      once ? pulseOnce : pulseThrice));
    addShow(effects, glow, false);
    effects.addEffector(std::make_unique<ActionMarkedForDelete>(glow));
}

// Goes by way of the screen, so it holds however deep the picture is nested and however the planet
// is turned or scaled.
ofPoint PlanetElementShower::findOnPlanet(const Widget& picture) const
{
    const ofPoint onScreen = picture.getGlobalTransform().transformPoint(picture.getBounds().getCenter());
    return control.getPlanet()->getGlobalTransform().invert().transformPoint(onScreen);
}

// Close up and turned so that the element stands upright in the middle of the screen.
void PlanetElementShower::flyTo(const Widget& picture)
{
    // The element ends up straight above the planet's centre, so moving the centre down by their
    // distance brings it to the middle. That distance is taken at the scale of level 1, where the
    // zoom ends: an element 100 units away needs 200 at a scale of 2.
    const ofPoint centre = control.getPlanet()->getBounds().getCenter();
    const ofPoint away = (findOnPlanet(picture) - centre) * PlanetScaler::scaleForLevel(1);
    const float angle = angleBetweenVectors(away, vectorFromAngle(270));
    control.getMover().moveToLocal(centre + ofPoint{0, std::hypot(away.x, away.y), 0}, 1000);
    control.getRotate().rotateTo(-angle, 1000, false);
    control.getScaler().setLevel(1000, 1);
}

void PlanetElementShower::update(double elapsedMs)
{
    const bool wasBusy = isBusy();
    const bool intro = getPlanet()->introMode;
    // Quick needs only the zoom to be done; the fades needn't wait for the planet to finish
    // turning or centring.
    const bool hasArrived = !control.isActive() || (mode == Quick && control.getScaler().getLevel() == -1);
    if (hasArrived || intro)
    {
        for (ShownElement& element : shown)
            element.effects->update(elapsedMs);
        std::erase_if(shown, [](const ShownElement& element) { return element.effects->isFinished(); });
    }
    if (intro)
        return;    // the screen decides what comes next

    elapsed += elapsedMs;
    // Quick goes by the clock, so several fades overlap. The other modes go on in the frame in
    // which the last effect ends.
    const bool isDue = mode == Quick ? elapsed >= quickMs : wasBusy && !isBusy();
    if (isDue && !paused)
        goOn();
}

void PlanetElementShower::goOn()
{
    showNext();
    isRunning = isBusy();
    bool isQuick = mode == Quick;
    // In Quick, earlier fades may still run when the news is used up; the event waits for them.
    // Its data points to a local variable, so a listener must not keep the pointer.
    if (!isBusy())
        sendEvent("e_shower_finish", this, &isQuick);
}

// A chain cut short never reaches the step that deletes its glow, so the glow is marked here. The
// picture may be gone by now.
void PlanetElementShower::dropEffects()
{
    for (const ShownElement& element : shown)
        if (Widget* const glow = element.picture ? element.picture->findChild("glow", true) : nullptr)
            glow->markedForRemoval = true;
    shown.clear();
    isRunning = false;
}

void PlanetElementShower::endShow()
{
    // Dropped first, so that no effect is left to change the pictures once they are at rest.
    dropEffects();
    getPlanet()->stampNewElements();
    if (PlanetWidget* const planet = control.getPlanet())
        planet->showElements();
}

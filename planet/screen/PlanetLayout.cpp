#include "planet/screen/PlanetLayout.h"

#include "core/Application.h"
#include "core/Clock.h"
#include "core/Config.h"
#include "core/JEvent.h"
#include "core/Random.h"
#include "core/Strings.h"
#include "framework/Batch.h"
#include "game/state/Announcements.h"
#include "hog/model/HOGGameMng.h"
#include "planet/model/PlanetLogic.h"
#include "planet/view/PlanetWidget.h"
#include "ui/ChangeWidgetController.h"
#include "ui/Screens.h"
#include "ui/text/SimpleMessageQueue.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace
{
constexpr float introTurn = 45;    // degrees a second
constexpr float buttonTurn = 30;
constexpr float buttonFriction = 0.015f;    // in a sixtieth of a second
constexpr float settleSeconds = 0.75f;
constexpr double doubleClickMs = 250;
constexpr float doubleClickDistance = 8;

const char* const firstHiddenGame = "hog_game_0";

float lengthOf(const ofPoint& v)
{
    return std::hypot(v.x, v.y);
}
}

PlanetLayout::PlanetLayout() = default;

// Arriving

void PlanetLayout::willAppear()
{
    getPlanet()->refreshOpened(true);
    Layout::willAppear();
    findParts();
    control.bind(planet);
    if (planet)
        planet->computeElementPositions();
    hearWhileShown({"e_show_planet_cinema", "e_planet_back", "e_appear_anim_finish", "e_stop_show_intro",
                    "e_stop_twist_planet", "e_shower_finish"});
    parallaxFar.bind(findChild("parallax_far", true));
    parallaxNear.bind(findChild("parallax_near", true));
    processShowLocation();

    introDone = config().getBool("showed_intro");
    arrive();
    for (PlanetParallax* const sky : {&parallaxFar, &parallaxNear})
        sky->update(0);    // the screen fades in before its first frame
    getPlanet()->introMode = !introDone;
    if (introDone)
        getPlanet()->clearIntroMarks();
    takeWayBack();
    buttonSpeed = buttonDirection = 0;
    cinema.appear();
}

void PlanetLayout::findParts()
{
    rotateLeftButton = findChild("ui") ? findChildOf<JButton>("rot_left") : nullptr;
    rotateRightButton = findChild("ui") ? findChildOf<JButton>("rot_right") : nullptr;
    planet = findChildOf<PlanetWidget>("Planet");
    if (Widget* const fog = findChild("fog", true))
    {
        fog->setVisible(true);
        fog->setColor(0xFFFFFFFF);
    }
}

void PlanetLayout::arrive()
{
    const std::string play = R"({"cmd":"play"})";
    if (introDone && getPlanet()->countNewElements() > 0)    // otherwise they come after the introduction
    {
        sendJsonEvent("e_planet_init", this, play);
        control.getScaler().setLevel(0, -1);
        control.getMover().centre(0);
        sequencer.start(PlanetElementShower::OneByOne);
        return;
    }
    control.getScaler().setLevel(0, 0);
    control.getRotate().rotateTo(randomFloat(0, 360), 0, false);
    control.getMover().centre(0);
    if (introDone)
    {
        sendJsonEvent("e_planet_show", this, play);
        return;
    }
    sequencer.mode = PlanetElementShower::Quick;
    sendJsonEvent("e_planet_show_intro", this, play);
    beginIntro();
}

void PlanetLayout::beginIntro()
{
    const Widget* const intro = findChild("planet_show_intro", true);
    const double duration = ofToFloat(getPropertyOr(intro, "duration_will_appear_intro", "4")) * 1000;
    introAngleOffset = ofToFloat(getPropertyOr(intro, "d_alfa_showed_element", "30"));
    if (planet)
        control.getMover().moveBy({0, planet->getRect().height * 0.6f, 0}, duration);
    control.getScaler().setLevel(duration, 1);
}

// Whoever has sent the player here may want them somewhere else afterwards.
void PlanetLayout::takeWayBack()
{
    const std::string message = getMessageQueue()->getMessage("planetGoTo");
    const std::string layout = JsonDocument(message).child("layout").asString();
    std::vector<std::string>& history = getNavigation()->history;
    if (!layout.empty() && (history.empty() || history.back() != layout))
        history.push_back(layout);
}

// Each frame

void PlanetLayout::update(double elapsedMs)
{
    Layout::update(elapsedMs);
    if (!isOnScreen())
        return;

    pinch.update(elapsedMs);
    if (!introDone)
        introduce(elapsedMs);
    sequencer.update(elapsedMs);
    sinceRelease += elapsedMs;
    control.update(elapsedMs);
    drift(elapsedMs);
    if (std::exchange(busy, sequencer.isBusy()) != busy)
        for (JButton* const button : {rotateLeftButton, rotateRightButton})
            enableTool(button, !busy);
    if (!busy)
        turnByButtons(elapsedMs);
    parallaxFar.update(elapsedMs);
    parallaxNear.update(elapsedMs);
    drawEachStep();
}

// Otherwise a slow glide would stutter where only slight changes wait.
void PlanetLayout::drawEachStep()
{
    if (!planet)
        return;
    const WidgetTransform& now = planet->transform;
    const std::array place = {now.getPosition().x, now.getPosition().y, now.getScale().x, now.getRotation()};
    if (std::exchange(lastPlace, place) != place)
        answerAtOnce();
}

void PlanetLayout::introduce(double elapsedMs)
{
    rotateBy(false, static_cast<float>(elapsedMs / 1000) * introTurn, 0);
    if (!planet || !getPlanet()->introMode)
        return;
    getPlanet()->markIntroElements(360 - planet->transform.getRotation() - introAngleOffset);
    sequencer.showNext();
}

void PlanetLayout::drift(double elapsedMs)
{
    if (!fling.isMoving())
        return;
    control.getMover().moveBy(fling.step(elapsedMs), 0);
    if (fling.isMoving())
        return;
    control.getMover().settle(settleSeconds);
    fling.stop();
}

void PlanetLayout::turnByButtons(double elapsedMs)
{
    if (rotateLeftButton && rotateLeftButton->isPressed())
    {
        buttonSpeed = buttonTurn;
        buttonDirection = -1;
    }
    else if (rotateRightButton && rotateRightButton->isPressed())
    {
        buttonSpeed = buttonTurn;
        buttonDirection = 1;
    }
    if (buttonSpeed <= 1)
        return;
    rotateBy(false, static_cast<float>(elapsedMs / 1000) * buttonSpeed * buttonDirection, 0);
    buttonSpeed *= std::pow(1 - buttonFriction, static_cast<float>(elapsedMs * 60 / 1000));
}

void PlanetLayout::rotateBy(bool inertia, float delta, double milliseconds)
{
    if (delta == 0 || !planet)
        return;
    control.getRotate().rotateTo(planet->transform.getRotation() + delta, milliseconds, inertia);
    parallaxFar.rotateBy(delta, milliseconds, inertia);
    parallaxNear.rotateBy(delta, milliseconds, inertia);
}

// Pointer

bool PlanetLayout::isOnPlanet(const ofPoint& point) const
{
    if (!planet)
        return false;
    const ofRectangle& rect = planet->getRect();
    return lengthOf(toLocal(point) - rect.getCenter()) <= rect.width * 0.5f * 0.85f * planet->transform.getScale().x;
}

bool PlanetLayout::touchDown(const ofPoint& point)
{
    if (Layout::touchDown(point))
        return true;
    if (!isOnPlanet(point) || busy)
        return false;
    fling.press(point, ofGetSystemTime());
    dragPoint = toLocal(point);
    return dragging = true;
}

bool PlanetLayout::touchMoved(const ofPoint& point)
{
    if (!dragging || busy)
        return Layout::touchMoved(point);
    fling.drag(point, ofGetSystemTime());
    const ofPoint way = toLocal(point) - dragPoint;
    dragPoint = toLocal(point);
    if (lengthOf(way) > 0.001f)
        control.getMover().moveBy(way, 0);
    return true;
}

bool PlanetLayout::touchUp(const ofPoint& point)
{
    if (!dragging || busy)
    {
        dragging = false;
        return Layout::touchUp(point);
    }

    dragging = false;
    const ofPoint place = toLocal(point);
    if (sinceRelease <= doubleClickMs && lengthOf(place - lastRelease) < doubleClickDistance)
        control.getMover().centre(settleSeconds);
    else
    {
        fling.release(point, ofGetSystemTime());
        if (!fling.isMoving())
            control.getMover().settle(settleSeconds);
    }
    lastRelease = place;
    sinceRelease = 0;
    return true;
}

void PlanetLayout::touchCancelled(const ofPoint& point)
{
    if (std::exchange(dragging, false))
        control.getMover().settle(settleSeconds);
    else
        Layout::touchCancelled(point);
}

bool PlanetLayout::mouseScrolled(const ofPoint& delta)
{
    if (!Layout::mouseScrolled(delta) && !busy)
        control.getScaler().setLevel(0, control.getScaler().getLevel() - delta.y / 1000);    // up: closer
    return false;
}

// Two fingers

bool PlanetLayout::touchesBegan(const TouchMap& points)
{
    if (Layout::touchesBegan(points))
        return true;
    const TouchMap own = input.toLocal(points);
    if (!std::ranges::all_of(own, [this](const auto& touch) { return getBounds().inside(touch.second); }))
        return false;
    pinch.press(own);
    return true;
}

void PlanetLayout::touchesMoved(const TouchMap& points)
{
    if (!pinch.isHeld())
        return Layout::touchesMoved(points);
    if (busy)
        return;
    const auto [turn, zoom] = pinch.move(input.toLocal(points));
    rotateBy(false, turn, 0);
    control.getScaler().setLevel(0, control.getScaler().getLevel() + zoom);
}

void PlanetLayout::touchesEnded(const TouchMap& points)
{
    if (pinch.isHeld())
        rotateBy(true, pinch.release(), 1500);
    else
        Layout::touchesEnded(points);
}

// Events

bool PlanetLayout::onEvent(const Event& event)
{
    if (event.name == "e_stop_twist_planet")
        endIntro();
    else if (event.name == "e_stop_show_intro" && !introDone)
    {
        rotateBy(true, 90, 3000);
        introDone = true;
    }
    else if (event.name == "e_show_planet_cinema")
    {
        if (const auto* const data = event.data.as<JsonDocument>())
            cinema.run(data->child("cmd").asString());
    }
    else if (event.name == "e_planet_back")
        leave();
    else if (event.name == "e_appear_anim_finish")
        sequencer.start(PlanetElementShower::OneByOne);
    else if (event.name == "e_shower_finish" && cinema.isOpen())
        sendEvent("e_cinema_hide");
    return false;
}

void PlanetLayout::endIntro()
{
    if (config().getBool("showed_intro"))
        return;
    getPlanet()->introMode = false;
    getPlanet()->clearIntroMarks();
    sequencer.dropEffects();
    sequencer.mode = PlanetElementShower::OneByOne;    // nothing more until the planet has come to rest
    showElements();                                    // what the player hasn't found yet goes again
    config().setBool("showed_intro", true);
}

bool PlanetLayout::leadsToFirstPicture()
{
    const HOGGame* const game = getHOGGames()->getGame(firstHiddenGame);
    return config().getInt("hog_saw_first_level") == 0 && game && game->isUnlocked();
}

void PlanetLayout::leave()
{
    const bool leadsOn = leadsToFirstPicture();
    config().setInt("hog_saw_first_level", 1);
    if (leadsOn)
    {
        const bool isNew = getHOGGames()->getGame(firstHiddenGame)->visitedCount == 0;
        getNavigation()->history = {"MainMenu", "PlayMenu", "HOGMenu"};
        playHOGGame(firstHiddenGame);
        if (isNew)
            showMessageBox(nullptr, 0, "HOG_WELCOME", "MESSAGEBOX_CONTINUE");
        return;
    }
    getMessageQueue()->clearMessages("msg_id_transition_from_planet");
    getMessageQueue()->addMessage("msg_id_transition_from_planet", getName());
    Application::instance()->handleCommand("layout", {"back", "crossfade"});
}

void PlanetLayout::onBack()
{
    if (cinema.isOpen())
        sendEvent("e_cinema_hide");
    else
        Layout::onBack();
}

// Leaving

void PlanetLayout::showElements()
{
    if (planet)
        planet->showElements();
}

void PlanetLayout::willDisappear()
{
    sequencer.dropEffects();
    showElements();
    Layout::willDisappear();
}

void PlanetLayout::didDisappear()
{
    getPlanet()->stampNewElements();
    Layout::didDisappear();
}

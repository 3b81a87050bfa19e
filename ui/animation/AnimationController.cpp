/*
 * Loads one effector from the layout and steps it each frame while the state is Playing. Appearing
 * may start it, and then subscribes to the events; commands and events both end in runCommand,
 * which drives play, stop or the pause state. The target is looked up in the first playing update
 * after each appearance, not at load time. Stopped also means that the next play rewinds.
 */
#include "ui/animation/AnimationController.h"

#include "core/JsonDocument.h"
#include "core/Strings.h"
#include "core/Xml.h"
#include "framework/Batch.h"
#include "ui/WidgetXml.h"

#include <utility>

AnimationController::AnimationController(const std::string& name) : CommandWidget(name) {}

AnimationController::~AnimationController() = default;

void AnimationController::loadFromXml(const std::string& basePath, const TiXmlElement* element)
{
    CommandWidget::loadFromXml(basePath, element);
    if (!element)
        return;

    autoPlay = getXmlAttributeInt(element, "autoPlay", 1) != 0;
    enabled = getXmlAttributeInt(element, "enabled", 1) != 0;
    startIf = getXmlAttribute(element, "start_if");
    events = splitString(getXmlAttribute(element, "events"), ",", true);

    // The first child that names a known effector and also deserializes wins; later ones are not
    // looked at.
    for (auto* child : getXmlChildren(element))
        if (auto effector = createEffectorByName(child->ValueStr()); effector && effector->deserialize(child))
        {
            animation = std::move(effector);
            break;
        }
}

// On and off the screen

void AnimationController::willAppear()
{
    CommandWidget::willAppear();
    // Forgets the binding, not the target, so that the next playing update looks the path up
    // again.
    isBound = false;
    if (autoPlay)
        play(true);
    for (const std::string& event : events)
        EventDispatcher::instance().subscribe(event, this);
}

void AnimationController::willDisappear()
{
    EventDispatcher::instance().unsubscribeAll(this);
    CommandWidget::willDisappear();
}

void AnimationController::didDisappear()
{
    Widget::didDisappear();
    if (resetOnDisappear)
        stop();
}

// Playing

void AnimationController::play(bool force)
{
    // An unforced play from Paused skips the rewind and so goes on. The rewind comes before the
    // condition is asked: when startIf refuses, the state stays as it was.
    if (animation && (force || state == Stopped))
        animation->reset();
    if (evaluateCondition(startIf, this))
        state = Playing;
}

void AnimationController::stop()
{
    if (animation)
        animation->reset();
    state = Stopped;
}

void AnimationController::finish()
{
    // The state changes before the jump, so that a play() called by whoever hears the end is not
    // overwritten. A paused animation just becomes Stopped, without the jump.
    if (std::exchange(state, Stopped) == Playing && animation)
        animation->finish();
}

void AnimationController::update(double elapsedMs)
{
    if (state != Playing || !animation)
        return;

    if (!std::exchange(isBound, true))
        animation->bindTarget(this, getParent());    // only now do all widgets stand in their places
    animation->update(elapsedMs);
    const double restsAfterMs = 5000;    // what goes on and on is no longer followed
    // Active time leaves out the delay: with a delay of 2000 ms this holds until 7000 ms have
    // elapsed.
    if (animation->getActiveTime() < restsAfterMs)
        answerAtOnce();
    // Asked after the update, so an animation that a listener has rewound meanwhile goes on
    // playing.
    if (animation->isFinished())
        state = Stopped;
}

// Commands and events

bool AnimationController::runCommand(const std::string& command, bool force)
{
    if (command == "play")
        play(force);
    else if (command == "stop")
        stop();
    else if (command == "pause")
        state = Paused;
    else
        return false;
    return true;
}

bool AnimationController::handleCommand(const std::string& name, const std::vector<std::string>& params)
{
    return runCommand(name, !params.empty() && params[0] == "force");
}

bool AnimationController::onEvent(const Event& event)
{
    if (!enabled)
        return false;
    // Two kinds of payload carry a command: a JSON document with "cmd" and "force", or a list of
    // words. The result is false in every case, whether or not a command ran.
    if (const JsonDocument* json = event.data.as<JsonDocument>())
    {
        runCommand(json->child("cmd").asString(), json->child("force").asBool());
        return false;
    }

    std::vector<std::string> words;
    if (const auto* list = event.data.as<std::vector<std::string>>())
        words = *list;
    // The list {"play", "force"} leaves {"force"} as parameters and plays from the start; no list
    // or an empty one means an unforced play.
    std::string command = "play";
    if (!words.empty() && !words[0].empty())
    {
        command = words[0];
        words.erase(words.begin());
    }
    handleCommand(command, words);
    return false;
}

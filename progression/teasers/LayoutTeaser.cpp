/*
 * Plays a scene from a script of stages. loadFromXml() keeps a copy of the XML, willAppear() puts
 * everything back and starts the first stage, and update() starts the next one when the clock
 * reaches the end of the current one. A stage sets the words and runs its actions, which show,
 * hide or move widgets, speak, or send commands. The clock follows the scene's own music once that
 * is ready and adds up elapsed time until then, so a skip moves the music where there is some.
 */
#include "progression/teasers/LayoutTeaser.h"

#include "core/Xml.h"
#include "framework/Batch.h"
#include "media/sound/MusicManager.h"
#include "media/sound/SoundManager.h"
#include "ui/animation/EffectorImage.h"
#include "ui/animation/WidgetEffectors.h"
#include "ui/widgets/JImage.h"
#include "ui/widgets/Label.h"

#include <cmath>
#include <map>
#include <utility>

namespace
{
using Motion = std::unique_ptr<Effector>;

float readSpeed(const TiXmlElement& action, float fallback = 0)
{
    return getXmlAttributeFloat(&action, "speed", fallback);
}

Motion moveOn(const TiXmlElement& action, JImage& image)
{
    return std::make_unique<EffectorImageMoveSpeed>(getXmlAttributePoint(&action, "speed"), &image);
}

Motion sway(const TiXmlElement& action, JImage& image)
{
    return std::make_unique<EffectorWidgetMoveSin>(&image, getXmlAttributePoint(&action, "speed"),
                                                   getXmlAttributePoint(&action, "amp"), ofPoint());
}

// Without a speed there is no motion, and addMotion() takes the null for that.
Motion turn(const TiXmlElement& action, JImage& image)
{
    return action.Attribute("speed") ? std::make_unique<EffectorImageRotateSpeed>(&image, readSpeed(action)) : nullptr;
}

Motion rock(const TiXmlElement& action, JImage& image)
{
    const ofPoint pivot = getXmlAttributePoint(&action, "center", {-1, -1, 0});
    return std::make_unique<EffectorImageRotateSin>(pivot, &image, readSpeed(action, 1),
                                                    getXmlAttributeFloat(&action, "amp"));
}

Motion grow(const TiXmlElement& action, JImage& image)
{
    return action.Attribute("speed") ? std::make_unique<EffectorImageScaleSpeed>(&image, readSpeed(action)) : nullptr;
}

Motion breathe(const TiXmlElement& action, JImage& image)
{
    if (!action.Attribute("amp"))
        return nullptr;
    auto motion = std::make_unique<EffectorImageScaleSin>(&image);
    motion->speed = readSpeed(action, 1);
    motion->amp = getXmlAttributeFloat(&action, "amp");
    return motion;
}

// Which function makes the motion for the name of an action. addMotion() passes over names that
// are not listed.
const std::map<std::string, Motion (*)(const TiXmlElement& action, JImage& image)> motionsByName = {
    {"move_speed", moveOn}, {"move_sin", sway},    {"rotate_speed", turn},
    {"rotate_sin", rock},   {"scale_speed", grow}, {"scale_sin", breathe},
};

// Looks at all levels below the widget, but not at the widget itself.
void collectAnimations(Widget& widget, std::vector<WidgetPointer<AnimationController>>& animations)
{
    for (Widget* child : widget.getChildren())
    {
        if (auto* animation = dynamic_cast<AnimationController*>(child))
            animations.emplace_back(animation);
        collectAnimations(*child, animations);
    }
}

// Takes the first command of the action. If there is none, the result has an empty name, which the
// callers check before they use it.
Command readCommand(const TiXmlElement& action)
{
    std::vector<Command> commands;
    readCommandFromXml(&action, commands);
    return commands.empty() ? Command() : commands.front();
}
}

LayoutTeaser::LayoutTeaser() = default;
LayoutTeaser::~LayoutTeaser() = default;

// On and off the screen

void LayoutTeaser::loadFromXml(const std::string& basePath, const TiXmlElement* element)
{
    // A later willAppear() loads the same file into this object again; without this the widgets
    // would be there twice.
    removeAllChildren();
    Layout::loadFromXml(basePath, element);
    skipAllowed = getXmlAttributeInt(element, "skip", 1) != 0;
    stageTime = getXmlAttributeFloat(element, "stage_time") * 1000;
    music = getXmlAttribute(element, "music");
    // "stage" points into this copy, so a reload makes it invalid until willAppear() sets it
    // again.
    script.reset(element ? element->Clone()->ToElement() : nullptr);
}

void LayoutTeaser::willAppear()
{
    // Has to come before "words" and "flash" are looked up, since the reload replaces the widgets
    // they point to.
    if (std::exchange(shownBefore, true))
        loadXmlFile(getXmlFile());    // everybody is in his place again
    Layout::willAppear();

    voiceChannel = 0;
    motions.clear();
    unnamedMotions = 0;
    clock = stageEnd = watchTime = 0;
    musicStarted = paused = false;
    words = findChildOf<Label>("teaser_text");
    flash = findChild("blink");
    if (Widget* hint = findChild("skip"))
        hint->setVisible(isSkipAllowed());

    // The first stage starts before the transition is over, so its widgets are in place while the
    // scene comes in. Without a <Stage> this stays null, and the scene simply stands there.
    stage = script ? script->FirstChildElement("Stage") : nullptr;
    if (stage)
        startNextStage();
}

void LayoutTeaser::didAppear()
{
    Layout::didAppear();
    MusicManager* const manager = getMusicManager();
    // Read before playMusic() takes over, so that didDisappear() can bring the list back.
    formerPlayList = manager ? manager->getCurrentPlayList() : "";
    musicStarted = !music.empty() && manager && manager->playMusic(music);
    // The time of the transition doesn't count as watched.
    watchTime = 0;
}

void LayoutTeaser::didDisappear()
{
    finishAnimations();
    motions.clear();
    flash = nullptr;
    words = nullptr;
    Layout::didDisappear();
    if (std::exchange(musicStarted, false))
    {
        // "musicStarted" is true only if there was a manager, hence no check for null.
        MusicManager& manager = *getMusicManager();
        manager.stopMusic(music);
        if (manager.isOver())    // the next screen has none of its own
            manager.setPlayList(formerPlayList);
    }
    sendEvent("event_teaser_watch_time", this, &watchTime);
}

// The window is out of sight, or nobody looks: the scene waits.
void LayoutTeaser::onPause()
{
    paused = true;
    // -1 means there is no place to return to: music that is already over isn't started again by
    // onResume().
    pausedPosition = -1;
    if (!musicStarted)
        return;
    MusicManager& manager = *getMusicManager();
    if (!manager.isOver())
        pausedPosition = manager.getPosition();
    manager.stopMusic(music);
}

void LayoutTeaser::onResume()
{
    paused = false;
    if (!musicStarted || pausedPosition < 0)
        return;
    MusicManager& manager = *getMusicManager();
    manager.playMusic(music);
    // The position is used up here, so a second onResume() without a pause between does nothing.
    manager.setPosition(std::exchange(pausedPosition, -1));
}

// Time

// The music of the screen before goes on until this one has fully appeared.
MusicManager* LayoutTeaser::getOwnMusic() const
{
    MusicManager* const manager = musicStarted ? getMusicManager() : nullptr;
    return manager && manager->isCurrentMusicReady() ? manager : nullptr;
}

void LayoutTeaser::update(double elapsedMs)
{
    // A pause passes no time instead of leaving out the update: the widgets are still updated, but
    // clock, motions and watch time stand still.
    if (paused)
        elapsedMs = 0;
    else
        answerAtOnce();    // everything here moves to be looked at
    Layout::update(elapsedMs);

    watchTime += elapsedMs;
    const MusicManager* const playing = getOwnMusic();
    // When the music becomes ready, the clock jumps to its position, for instance from 800 back to
    // about 0. The stages are then timed by the music and not by the transition before it.
    clock = playing ? playing->getPosition() : clock + elapsedMs;
    motions.update(elapsedMs);
    if (stage && stageEnd <= clock)
        startNextStage();
}

bool LayoutTeaser::touchDown(const ofPoint& point)
{
    return Layout::touchDown(point) || isSkipAllowed();
}

bool LayoutTeaser::touchUp(const ofPoint& point)
{
    // The widgets come first, so a tap that one of them takes doesn't also move the scene on.
    if (Layout::touchUp(point))
        return true;
    if (isSkipAllowed())
        advance();
    return isSkipAllowed();
}

// Works even where skip="0" forbids a tap.
void LayoutTeaser::onBack()
{
    advance();
}

void LayoutTeaser::advance()
{
    stopVoice();
    // Only the music is moved here; the stage changes in the next update(). The position is a
    // whole number and rounded up, because 2500 for an end at 2500.4 would leave the clock just
    // short of it.
    if (MusicManager* playing = getOwnMusic())
        playing->setPosition(static_cast<int>(std::ceil(stageEnd)));    // the next stage follows it
    else if (stage)
        startNextStage();
}

// Stages

void LayoutTeaser::startNextStage()
{
    if (flash)
    {
        flash->setVisible(true);
        playSoundIfEnabled("quest_intro_transition");
    }
    const TiXmlElement& current = *stage;
    // A stage without a text leaves the line of the one before.
    if (words && current.Attribute("text"))
        words->setText(true, getXmlAttribute(&current, "text"));
    const double seconds = getXmlAttributeFloat(&current, "time", static_cast<float>(stageTime / 1000));
    // Counts from now and not from the planned end: if a stage due to end at 4000 is left at 4100,
    // a next one of 2 s ends at 6100.
    stageEnd = clock + seconds * 1000;
    // Before the actions run, since show() puts the animations of the new stage into the same
    // list.
    finishAnimations();

    // From here on this is the stage to come. After the last one it is null, and the scene stays
    // as it is.
    stage = current.NextSiblingElement("Stage");
    for (auto* action : getXmlChildren(&current, "Action"))
        runAction(*action);
}

// An action with an unknown name, or whose item isn't found, falls through to the end and does
// nothing, because the cast of a null item is null again.
void LayoutTeaser::runAction(const TiXmlElement& action)
{
    const std::string name = getXmlAttribute(&action, "name");
    const std::string itemName = getXmlAttribute(&action, "item");
    Widget* const item = itemName.empty() ? nullptr : findChild(itemName, true);

    if (name == "command")
    {
        if (const Command command = readCommand(action); !command.name.empty())
            dispatchCommand(command);
    }
    else if (name == "stop")
        motions.removeByName(getXmlAttribute(&action, "id"));
    else if (name == "voice")
        speak(getXmlAttribute(&action, "id"));
    else if (name == "show" && item)
        show(*item);
    else if (name == "hide" && item)
        item->setVisible(false);
    else if (name == "custom")
    {
        const Command command = readCommand(action);
        // Goes straight to the item, while "command" is sent out through dispatchCommand().
        if (auto* handler = dynamic_cast<CommandHandler*>(item); handler && !command.name.empty())
            handler->handleCommand(command.name, command.params);
    }
    else if (auto* image = dynamic_cast<JImage*>(item))
        addMotion(action, *image);
}

void LayoutTeaser::show(Widget& item)
{
    item.setVisible(true);
    std::vector<WidgetPointer<AnimationController>> started;
    collectAnimations(item, started);
    for (const auto& animation : started)
        animation->play(true);
    animations.insert(animations.end(), started.begin(), started.end());
}

void LayoutTeaser::finishAnimations()
{
    // The list is emptied first, so each animation is finished once. A pointer that has become
    // null is passed over.
    for (const auto& animation : std::exchange(animations, {}))
        if (animation)
            animation->finish();
}

void LayoutTeaser::addMotion(const TiXmlElement& action, JImage& image)
{
    const auto make = motionsByName.find(getXmlAttribute(&action, "name"));
    Motion motion = make == motionsByName.end() ? nullptr : make->second(action, image);
    if (!motion)
        return;
    std::string id = getXmlAttribute(&action, "id");
    // The number counts through the whole scene and not per picture: after "cake1" the next one
    // without an id, on a picture "hat", is "hat2". A "stop" can use these names too.
    if (id.empty())
        id = image.getName() + std::to_string(++unnamedMotions);
    motions.addNamedEffector(std::move(motion), id);
}

void LayoutTeaser::speak(const std::string& line)
{
    // Has to come before "voice" changes, since stopVoice() needs the old line together with its
    // channel.
    stopVoice();
    voice = line;
    if (SoundManager* sounds = getSoundManager())
        voiceChannel = sounds->playIfEnabled(voice, SoundTable::Voices);
}

void LayoutTeaser::stopVoice()
{
    // 0 means that nothing is being said. The channel is forgotten even if voices are switched
    // off, so it can't be stopped later by mistake.
    const int channel = std::exchange(voiceChannel, 0);
    SoundManager* const sounds = getSoundManager();
    if (channel != 0 && sounds && sounds->voicesOn)
        sounds->stop(voice, channel);
}

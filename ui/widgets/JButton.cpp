/*
 * A button that swaps or overlays pictures as it is pressed and carries out its actions when
 * clicked. Loading collects picture paths by state name in stateImages, with "" for the normal
 * one; loadResources turns them into images and showImageOf puts one on display. The touch methods
 * keep the pressed flag and call showPressed and showReleased for the look, and a touch that ends
 * inside leads to click. Hovering is separate: update moves hoverLevel, and drawContent turns it
 * into extra light.
 */
#include "ui/widgets/JButton.h"

#include "core/DataPath.h"
#include "core/Xml.h"
#include "framework/Graphics.h"
#include "media/ImageLoaderThread.h"
#include "media/ImageManager.h"
#include "media/sound/SoundManager.h"
#include "ui/Dialog.h"
#include "ui/Screens.h"
#include "ui/animation/AnimationController.h"
#include "ui/text/SimpleMessageQueue.h"

#include <algorithm>

JButton::JButton(const std::string& name) : JImage(name) {}

JButton::~JButton() = default;

void JButton::loadFromXml(const std::string& basePath, const TiXmlElement* element)
{
    Widget::loadFromXml(basePath, element);
    // Without an element the base class is still told, but everything below would read from null.
    if (!element)
        return;
    takeImageSize();
    readFlip(element);

    if (const char* path = element->Attribute("image"))
        stateImages[""].path = resolveDataPath(basePath, path);
    // The attribute lays the pressed picture over the normal one. A State child named "pressed"
    // replaces that path and has the pictures swapped instead.
    if (const char* path = element->Attribute("pressed"))
    {
        stateImages["pressed"].path = resolveDataPath(basePath, path);
        pressedOverlayMode = true;
    }
    for (auto* state : getXmlChildren(element, "State"))
    {
        const std::string stateName = getXmlAttribute(state, "name");
        const std::string path = getXmlAttribute(state, "image");
        if (stateName.empty() || path.empty())
            continue;
        stateImages[stateName].path = resolveDataPath(basePath, path);
        if (stateName == "pressed")
            pressedOverlayMode = false;
    }
    // Comes after the layout's own pictures are known, since a pressed picture given there takes
    // precedence.
    findPressedImage();

    sound = getXmlAttribute(element, "sound", sound);
    hoverable = getXmlAttributeInt(element, "hoverable", hoverable) != 0;
    pressEffect = getOrMakeEffect("button_down_effect");
    releaseEffect = getOrMakeEffect("button_up_effect");

    readCommandsFromXml(element, "Click", commands);
    readXmlEvents(element, events, this);
    // Loading again must not double the messages.
    messages.clear();
    for (auto* message : getXmlChildren(element, "Message"))
        if (message->Attribute("name") && message->Attribute("value"))
            messages.emplace_back(message->Attribute("name"), message->Attribute("value"));
}

void JButton::findPressedImage()
{
    const std::string& path = stateImages[""].path;
    // "a/ok.png" becomes "a/ok_pressed.png". Without a dot rfind gives npos, which min turns into
    // the length, so the suffix goes to the end.
    const size_t extension = std::min(path.rfind('.'), path.size());
    const std::string pressedPath = path.substr(0, extension) + "_pressed" + path.substr(extension);
    const ImageManager* images = getImageManager();
    if (!path.empty() && !stateImages.contains("pressed") && images && images->hasImage(pressedPath))
        stateImages["pressed"].path = pressedPath;
}

// Uses a child of that name if there is one. Otherwise the new effect is adopted as a child, and
// what is returned does not own it.
AnimationController* JButton::getOrMakeEffect(const std::string& effectName)
{
    if (auto* effect = findChildOf<AnimationController>(effectName, false))
        return effect;
    AnimationController* effect = adopt(std::make_unique<AnimationController>(effectName));
    effect->setXmlFile("interface/" + effectName + ".xml");
    effect->willAppear();
    return effect;
}

// Pictures

void JButton::loadResources(bool asynchronous)
{
    for (auto& [state, picture] : stateImages)
    {
        // Preloading sets no image here; a synchronous call is still needed before the picture can
        // be shown. That call holds the image, because the plain pointer beside it would not keep
        // it alive.
        if (asynchronous)
            preloadImage(picture.path, priority);
        else if (!picture.path.empty())
        {
            picture.held = holdImage(picture.path);
            picture.image = picture.held.get();
        }
    }
}

void JButton::unloadResources()
{
    // The region may point to one of the images released below. Pictures given through setImage
    // have no path and stay, as loadResources could not bring them back.
    region.image = nullptr;
    for (auto& [state, picture] : stateImages)
        if (!picture.path.empty())
        {
            picture.image = nullptr;
            picture.held.reset();
        }
}

void JButton::setImage(ScalingImage* image)
{
    stateImages[""] = {"", {}, image};
    // The new normal picture is displayed unless the current state has its own. A null image ends
    // up here too and clears the display.
    if (!showImageOf(currentState))
        JImage::setImage(image);
}

ScalingImage* JButton::getImage() const
{
    return getStateImage("");
}

ScalingImage* JButton::getStateImage(const std::string& state) const
{
    const auto picture = stateImages.find(state);
    return picture == stateImages.end() ? nullptr : picture->second.image;
}

// A state without a picture leaves the display as it is, and false lets the caller choose another.
bool JButton::showImageOf(const std::string& state)
{
    ScalingImage* image = getStateImage(state);
    if (image)
        JImage::setImage(image);
    return image != nullptr;
}

void JButton::setState(const std::string& state)
{
    if (state == currentState)
        return;
    currentState = state;
    showImageOf(state);
}

// Enabling returns to the normal state, whatever state was set before.
void JButton::setEnabled(bool value)
{
    enabled = value;
    setState(value ? "" : "disable");
}

void JButton::onChildResized()
{
    // Only a button without any size in the layout takes its size from its children; a width or a
    // height alone is enough to prevent it.
    if (originalRect.width == 0 && originalRect.height == 0)
        fitToChildren(false);
}

// Appearing

void JButton::willAppear()
{
    Widget::willAppear();
    if (!showImageOf(currentState))
        showImageOf("");
    // Drops any scale left over from the last time it was shown.
    pressScale = {1, 1, 0};
}

void JButton::didDisappear()
{
    // A press cannot outlast the screen: its look is undone while the flag still tells that there
    // was one.
    if (pressed)
        showReleased();
    pressed = false;
    hovered = false;
    Widget::didDisappear();
}

// Presses

bool JButton::touchDown(const ofPoint& point)
{
    // Children come first, and a touch that one of them takes does not press the button.
    if (Widget::touchDown(point))
        return true;
    if (!enabled || !containsPoint(point))
        return false;
    pressed = true;
    showPressed();
    return true;
}

bool JButton::touchMoved(const ofPoint& point)
{
    if (!pressed)
        return Widget::touchMoved(point);
    if (!enabled || !containsPoint(point))
    {
        // Sliding off ends the press for good. Sliding back does not restore it, and lifting the
        // finger then does not click.
        pressed = false;
        showReleased();
    }
    return true;
}

bool JButton::touchUp(const ofPoint& point)
{
    if (!pressed)
        return Widget::touchUp(point);
    // Cleared before the click, so that if an action makes the button disappear, didDisappear does
    // not release it a second time.
    pressed = false;
    if (enabled && containsPoint(point))
        click();
    else
        showReleased();
    return true;
}

void JButton::touchCancelled(const ofPoint& point)
{
    if (!pressed)
        return Widget::touchCancelled(point);
    pressed = false;
    showReleased();
}

void JButton::showPressed()
{
    if (!pressedOverlayMode)
    {
        if (currentState.empty())    // a grey button stays grey
            showImageOf("pressed");
        return playEffect(pressEffect.get(), nullptr);
    }
    // One overlay at a time; a second would hide the first from showReleased.
    if (pressedOverlay)
        return;
    auto overlay = std::make_unique<JImage>("pressed");
    overlay->setImage(getStateImage("pressed"));
    overlay->setRect(getBounds());
    pressedOverlay = adopt(std::move(overlay), 0);    // below the caption
}

void JButton::showReleased()
{
    if (pressedOverlayMode)
        removeChild(pressedOverlay.get());
    else
        playEffect(releaseEffect.get(), pressEffect.get());
    // Reads the state now, since the click may have changed it during the press.
    showImageOf(currentState);
}

void JButton::playEffect(AnimationController* started, AnimationController* stopped)
{
    // With animations off, nothing is started and nothing is stopped.
    if (!(options & PlayAnimations))
        return;
    if (stopped)
        stopped->stop();
    if (started)
        started->play(true);
}

// Clicks

void JButton::click()
{
    performClick();
    showReleased();
}

void JButton::performClick()
{
    // The override replaces the button's own sound for later clicks as well.
    if (!clickSoundOverride.empty())
        sound = clickSoundOverride;
    playSoundIfEnabled(sound);

    runCommands();
    sendEvents();
    postMessages();
    notifyClicked();
    sendJsonEvent("e_user_interaction", this);
}

void JButton::runCommands()
{
    // Tag and list are copied because a command may change either while the loop runs. An empty
    // tag runs all commands; otherwise only those with the same tag run.
    const std::string tag = commandTag;
    for (const Command& command : std::vector(commands))
        if (tag.empty() || command.tag == tag)
            dispatchCommand(command);
}

void JButton::sendEvents()
{
    for (const std::unique_ptr<JEvent>& event : events)
        EventDispatcher::instance().dispatch(*event);
}

void JButton::postMessages()
{
    // Without a queue the messages are dropped.
    if (SimpleMessageQueue* queue = getMessageQueue())
        for (const auto& [list, message] : messages)
            queue->addMessage(list, message);
}

void JButton::notifyClicked()
{
    if (delegate)
        delegate->buttonClicked(this);
}

void JButton::addCommand(const std::string& command, const std::string& parameter, const std::string& handler)
{
    commands.push_back(Command(command, {parameter}, handler));
}

void JButton::clearCommands()
{
    commands.clear();
}

// Under the pointer

bool JButton::mouseMoved(const ofPoint& point)
{
    if (!(options & TrackHover))
        return false;
    const bool wasHovered = hovered;
    hovered = containsPoint(point);
    // The sound belongs to the moment of entering, not to each move inside.
    if (hovered && !wasHovered && hoverable)
        Dialog::playSound("sfx_btn_hover", this);
    return hovered && hoverable;
}

void JButton::update(double elapsedMs)
{
    // This can only end the hovering; mouseMoved alone starts it. The inverse transform brings the
    // pointer into the button's own coordinates, where getBounds applies.
    if (hovered)    // it may have moved away from the pointer, or the pointer from it
    {
        const ofPoint pointer = getPointerPosition();
        hovered = getBounds().inside(getGlobalTransform().invert().transformPoint(pointer));
    }
    const bool bright = hovered && hoverable && enabled && (options & TrackHover);
    // Full light takes 1 / 2.5 = 0.4 s and fades in 0.5 s. A frame of 16 ms adds 0.04, and the
    // clamp keeps the level within 0 to 1.
    const float perSecond = bright ? 2.5f : -2.0f;
    hoverLevel = std::clamp(hoverLevel + static_cast<float>(elapsedMs / 1000) * perSecond, 0.0f, 1.0f);
    Widget::update(elapsedMs);
}

// Drawing

void JButton::beginDraw()
{
    if (pressScale.x == 1 && pressScale.y == 1)
        return Widget::beginDraw();
    const ofPoint scale = transform.getScale();
    // The press scale applies only while the base class begins to draw. With scale 2 and press
    // scale 0.9 that is 1.8, then 2 again; left in place, it would shrink further with every
    // frame.
    transform.setScale({scale.x * pressScale.x, scale.y * pressScale.y, 0});
    Widget::beginDraw();
    transform.setScale(scale);
}

void JButton::drawContent()
{
    JImage::drawContent();
    if (hoverLevel <= 0.001f)
        return;

    // The picture once more, added as light.
    ofPushStyle();
    // At most 30 percent of the button's own alpha: 255 * 1 * 0.3 gives 76, and half the level
    // gives 38. A button that is itself half transparent glows half as much.
    ofPushColorFactor(255, 255, 255, static_cast<int>((getColor() >> 24) * hoverLevel * 0.3f));
    ofEnableAdditiveBlending();
    JImage::drawContent();
    // Undone in reverse order, so that additive blending does not reach what is drawn next.
    ofPopColorFactor();
    ofPopStyle();
}

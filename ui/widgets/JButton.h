#pragma once

#include "core/JEvent.h"
#include "ui/CommandHandler.h"
#include "ui/widgets/JImage.h"

#include <map>

class AnimationController;
class JButton;

class JButtonDelegate
{
public:
    virtual ~JButtonDelegate() = default;
    virtual void buttonPressed(JButton* button) {}
    virtual void buttonClicked(JButton* button) = 0;

    LinkAnchor linkAnchor;
};

// "Button": a picture for each state. A click plays its sound, runs its commands, sends its events and messages and
// tells its delegate.
// <Button image="ok.png" sound="click"><State name="disabled" image="grey.png"/><Click cmd="layout"
// param="Options"/></Button>
// While pressed it shrinks a little and shows the picture of its state "pressed", or else "ok_pressed.png" when there
// is one. With pressed="glow.png" it stands still, and that picture is laid over it instead.
class JButton : public JImage
{
public:
    enum Option : uint32_t
    {
        TrackHover = 0x100,
        PlayAnimations = 0x200
    };

    explicit JButton(const std::string& name = "");
    ~JButton() override;

    virtual void notifyClicked();    // the last of what a click does, but for "e_user_interaction"

    void click();                               // as if the player had
    void setState(const std::string& state);    // "disabled", "selected"... "": the usual one
    const std::string& getState() const { return currentState; }
    void setEnabled(bool value);    // false: it takes no presses and is in its state "disable"
    ScalingImage* getStateImage(const std::string& state) const;
    void addCommand(const std::string& command, const std::string& parameter, const std::string& handler);
    void clearCommands();
    bool isPressed() const { return pressed; }

    void loadFromXml(const std::string& basePath, const TiXmlElement* element) override;
    void willAppear() override;
    void didDisappear() override;
    void drawContent() override;
    bool touchDown(const ofPoint& point) override;
    bool touchMoved(const ofPoint& point) override;
    bool touchUp(const ofPoint& point) override;
    bool mouseMoved(const ofPoint& point) override;
    void touchCancelled(const ofPoint& point) override;
    void onChildResized() override;
    void loadResources(bool asynchronous) override;
    void unloadResources() override;
    void beginDraw() override;
    void setImage(ScalingImage* image) override;    // of the usual state
    ScalingImage* getImage() const override;
    void update(double elapsedMs) override;
    void takeButtonDelegate(JButtonDelegate* newDelegate) override { delegate = newDelegate; }

    bool enabled = true;      // takes presses
    bool hoverable = true;    // brightens under the pointer
    uint32_t options = TrackHover | PlayAnimations;
    Link<JButtonDelegate> delegate;    // nobody once it has gone: boxes outlive the screens that filled them
    std::string sound = "click";
    std::string clickSoundOverride;
    std::string commandTag;    // not "": only the commands with this tag run
    ofPoint pressScale = {1, 1, 0};

protected:
    virtual void performClick();

private:
    void findPressedImage();
    AnimationController* getOrMakeEffect(const std::string& name);
    void playEffect(AnimationController* started, AnimationController* stopped);
    bool showImageOf(const std::string& state);    // false when it has none
    void showPressed();
    void showReleased();
    void runCommands();
    void sendEvents();
    void postMessages();

    bool pressed = false;
    bool hovered = false;
    float hoverLevel = 0;
    std::string currentState;
    struct StateImage
    {
        std::string path;    // "": set by code
        HeldImage held;
        ScalingImage* image = nullptr;
    };
    std::map<std::string, StateImage> stateImages;
    std::vector<Command> commands;
    std::vector<std::unique_ptr<JEvent>> events;
    std::vector<std::pair<std::string, std::string>> messages;
    WidgetPointer<AnimationController> pressEffect;    // children
    WidgetPointer<AnimationController> releaseEffect;
    WidgetPointer<JImage> pressedOverlay;
    bool pressedOverlayMode = false;
};

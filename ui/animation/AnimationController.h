#pragma once

#include "core/EventDispatcher.h"
#include "ui/CommandWidget.h"
#include "ui/animation/EffectorWidget.h"

// "AnimController": an invisible child that plays an animation on its parent, at once or when told to by code, by the
// commands "play", "stop" and "pause" to its handler name, or by events.
class AnimationController : public CommandWidget, public EventListener
{
public:
    enum State
    {
        Stopped,
        Playing,
        Paused
    };

    explicit AnimationController(const std::string& name = "");
    ~AnimationController() override;

    void play(bool force = false);    // goes on after a pause; forced: from the start
    void stop();
    void finish();    // jumps to its end when it plays
    bool runCommand(const std::string& command, bool force);
    State getState() const { return state; }

    void loadFromXml(const std::string& basePath, const TiXmlElement* element) override;
    void willAppear() override;
    void willDisappear() override;
    void didDisappear() override;
    void update(double elapsedMs) override;
    bool handleCommand(const std::string& name, const std::vector<std::string>& params) override;
    bool onEvent(const Event& event) override;

    std::vector<std::string> events;
    std::string startIf;     // condition for play
    bool autoPlay = true;    // as soon as it is on screen
    bool enabled = true;     // hears events
    bool resetOnDisappear = true;

private:
    std::unique_ptr<EffectorWidget> animation;
    State state = Stopped;
    bool isBound = false;    // to what it moves
};

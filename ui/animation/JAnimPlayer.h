#pragma once

#include "core/EventDispatcher.h"
#include "ui/Widget.h"
#include "ui/animation/JAnim.h"

#include <map>

// "AnimPlayer": plays keyframes on the widgets of the current screen; an event may name another animation.
// <AnimPlayer auto="intro" event="e_scene"><Anim name="intro"><Target name="moon">
//     <PositionFrame time="0" pos="0 0"/><PositionFrame time="1.5" pos="300 40"/></Target></Anim></AnimPlayer>
class JAnimPlayer : public Widget, public EventListener
{
public:
    using Widget::Widget;

    void loadFromXml(const std::string& basePath, const TiXmlElement* element) override;
    void didAppear() override;
    void update(double elapsedMs) override;
    bool onEvent(const Event& event) override;    // {"name": "intro", "loop": true}; an unknown name stops

private:
    void play(const std::string& name);

    std::map<std::string, std::unique_ptr<JAnim>> anims;
    JAnim* current = nullptr;    // one of them
    std::string event;
    std::string autoName;
    bool loop = false;    // from the start again after the last frame
};

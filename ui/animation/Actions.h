#pragma once

#include "core/Geometry.h"
#include "ui/CommandHandler.h"
#include "ui/animation/Action.h"

class JImage;

// The steps of scripted animations. Durations in constructors are milliseconds; no modifier: linear.

// "EfxAniImg": pictures of an AnimatedImage by number.
class ActionAniImage : public ActionTarget<JImage>
{
public:
    void apply(float t) override;
    bool deserialize(const TiXmlElement* element) override;

    std::vector<int> frames;
};

// "EfxMoveSpline"
class ActionMoveSpline : public Action
{
public:
    ActionMoveSpline() = default;
    ActionMoveSpline(Widget* widget, std::vector<ofPoint> points, double duration);
    void apply(float t) override;
    bool deserialize(const TiXmlElement* element) override;

    std::vector<ofPoint> points;
    bool center = false;    // the widget's centre follows the path
};

// "EfxRotate": degrees
class ActionRotate : public ActionTarget<Widget>
{
public:
    void apply(float t) override;
    bool deserialize(const TiXmlElement* element) override;

    float from = 0;
    float to = 0;
};

// "EfxWait"
class ActionWait : public Action
{
public:
    using Action::Action;
    void apply(float t) override;
    bool deserialize(const TiXmlElement* element) override;
};

// "EfxScaleXY"
class ActionScale : public ActionTarget<Widget>
{
public:
    ActionScale() = default;
    ActionScale(Widget* widget, const ofPoint& from, const ofPoint& to, double duration,
                EffectorModifier modifier = nullptr);
    void apply(float t) override;
    void reverse() override;
    bool deserialize(const TiXmlElement* element) override;

    ofPoint from;
    ofPoint to;

protected:
    ofPoint getScale(float t) const;
};

// "EfxButtonScaleXY": the press scale of a button
class ActionButtonScale : public ActionScale
{
public:
    void apply(float t) override;
};

// "EfxSendCmd"
class ActionSendCmd : public Action
{
public:
    void apply(float t) override;
    bool deserialize(const TiXmlElement* element) override;

    Command command;
};

// "EfxSendEvent": the data is the object given, else the payload as JSON, else the list of words.
class ActionSendEvent : public Action
{
public:
    ActionSendEvent() = default;
    explicit ActionSendEvent(const std::string& event, std::unique_ptr<im::FactoryObject> data = nullptr);
    void apply(float t) override;
    bool deserialize(const TiXmlElement* element) override;

    std::string event;
    std::vector<std::string> params;
    std::string payload;
    std::unique_ptr<im::FactoryObject> eventData;
};

// "EfxColor": of widgets and texts
class ActionColor : public ActionTarget<IColor>
{
public:
    ActionColor() = default;
    ActionColor(Widget* widget, uint32_t from, uint32_t to, double duration, EffectorModifier modifier = nullptr);
    void apply(float t) override;
    bool deserialize(const TiXmlElement* element) override;

    uint32_t from = 0;
    uint32_t to = 0;
};

// "EfxPlaySound"
class ActionPlaySound : public Action
{
public:
    explicit ActionPlaySound(const std::string& sound = "", bool voice = false) : sound(sound), voice(voice) {}
    void apply(float t) override;
    bool deserialize(const TiXmlElement* element) override;

    std::string sound;
    bool voice;
};

// "EfxMarkedForDelete"
class ActionMarkedForDelete : public Action
{
public:
    explicit ActionMarkedForDelete(Widget* widget = nullptr);
    void apply(float t) override;
};

#pragma once

#include "core/Factory.h"
#include "core/IUpdatable.h"
#include "core/StringStringProperty.h"
#include "ui/animation/Easing.h"

#include <string>

class Effector;

class EffectorDelegate
{
public:
    virtual ~EffectorDelegate() = default;
    virtual void effectorFinished(Effector* effector) = 0;
};

// One step of an animation: waits out its delay, then runs from progress 0 to 1 and hands the eased progress to apply.
// Times are milliseconds in code and seconds in layout files: <EfxAlpha delay="0.5" duration="0.2 0.4"
// modifier="bounce">.
class Effector : public IUpdatable, public im::FactoryObject, public ISerializable
{
public:
    explicit Effector(double duration = 0);

    void update(double elapsedMs) override;    // a finished effector stays as it is until it is reset
    virtual void draw() {}
    virtual void apply(float t) {}    // sets `finished` when the step is over: see endsNow
    virtual bool isFinished() const;
    virtual void reset();     // ready to run again
    virtual void finish();    // jumps to the end
    virtual void onFinished() {}

    bool serialize(TiXmlElement* element) const override;
    bool deserialize(const TiXmlElement* element) override;    // subclasses call it first

    double getActiveTime() const;                                       // since the end of the delay
    static EffectorModifier modifierByName(const std::string& name);    // any letter case; easeLinear when unknown

    double delay = 0;
    double duration = 0;
    double elapsed = 0;
    EffectorModifier modifier = easeLinear;
    std::string name;
    bool unclamped = false;    // lets the progress run past 1
    bool finished = false;
    EffectorDelegate* delegate = nullptr;

protected:
    bool endsNow() const { return getActiveTime() >= duration; }

private:
    void tellFinished();
};

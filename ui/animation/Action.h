#pragma once

#include "ui/IColor.h"
#include "ui/Widget.h"
#include "ui/animation/EffectorWidget.h"

#include <memory>
#include <string>
#include <type_traits>
#include <vector>

// A step of a scripted animation in a layout file. Groups and chains take any widget effector as a step:
// <AnimController><ActionChain><EfxWait duration="1"/><EfxAlpha from="1" to="0"
// duration="0.3"/></ActionChain></AnimController>
class Action : public EffectorWidget
{
public:
    using EffectorWidget::EffectorWidget;
};

// An action for one kind of target: a Widget, a JImage, or the colour (IColor) of any widget.
template <class T> class ActionTarget : public Action
{
public:
    using Action::Action;

protected:
    T* getTypedTarget() const    // null when the target is of another kind
    {
        if constexpr (std::is_base_of_v<T, Widget>)
            return target.get();
        else
            return dynamic_cast<T*>(target.get());
    }
};

// "ActionGroup": all steps together. Keeps finished steps, to play them again.
class ActionGroup : public Action
{
public:
    ActionGroup();
    ~ActionGroup() override;

    virtual void setActions(std::vector<std::unique_ptr<EffectorWidget>> actions);
    virtual void updateActions(double elapsedMs);
    void deleteActions();

    void update(double elapsedMs) override;
    bool isFinished() const override;
    void reset() override;
    void finish() override;
    void setTarget(Widget* widget) override;
    Widget* bindTarget(Widget* root, Widget* defaultTarget) override;
    bool deserialize(const TiXmlElement* element) override;

protected:
    std::vector<std::unique_ptr<EffectorWidget>> children;
};

// "ActionChain": one step after another, each from the frame after the last one's end.
class ActionChain : public ActionGroup
{
public:
    void setActions(std::vector<std::unique_ptr<EffectorWidget>> actions) override;
    void updateActions(double elapsedMs) override;
    bool isFinished() const override;
    void reset() override;
    void finish() override;

protected:
    size_t current = 0;
};

// "ActionRepeat": one step again and again, `repeat` times (0 and below: for ever), for its duration when it has one,
// or until `repeatIf` fails.
class ActionRepeat : public Action
{
public:
    ActionRepeat();
    explicit ActionRepeat(std::unique_ptr<EffectorWidget> inner, int repeat = -1);
    ~ActionRepeat() override;

    void update(double elapsedMs) override;
    void apply(float t) override;
    bool isFinished() const override;
    void reset() override;
    void finish() override;
    void setTarget(Widget* widget) override;
    Widget* bindTarget(Widget* root, Widget* defaultTarget) override;
    bool deserialize(const TiXmlElement* element) override;

    int repeat = -1;
    std::string repeatIf;

protected:
    std::unique_ptr<EffectorWidget> inner;
    int counter = 0;
    bool stopped = false;
};

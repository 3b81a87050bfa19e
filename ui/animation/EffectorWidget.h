#pragma once

#include "ui/WidgetPointer.h"
#include "ui/animation/Effector.h"

#include <memory>
#include <string>

class Widget;

// An effector that changes a widget. From a layout it finds the widget by its path: <EfxMove path="../title">.
class EffectorWidget : public Effector
{
public:
    using Effector::Effector;

    virtual void setTarget(Widget* widget);
    virtual void reverse() {}    // so that it runs backwards
    // The widget at `path` below the root, else the target it has already, else the default.
    virtual Widget* bindTarget(Widget* root, Widget* defaultTarget);

    bool deserialize(const TiXmlElement* element) override;

    WidgetPointer<Widget> target;    // null once the widget has gone: nothing left to change
    std::string path;
};

std::unique_ptr<EffectorWidget> createEffectorByName(const std::string& name);    // "EfxPopup"; null for another kind

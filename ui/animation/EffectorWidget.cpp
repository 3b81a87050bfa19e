/*
 * Ties an effector to the widget it changes, found by path or given by the caller.
 */
#include "ui/animation/EffectorWidget.h"

#include "core/Xml.h"
#include "ui/Widget.h"
#include "ui/WidgetTree.h"

void EffectorWidget::setTarget(Widget* widget)
{
    target = widget;
}

Widget* EffectorWidget::bindTarget(Widget* root, Widget* defaultTarget)
{
    // A path replaces the target with whatever the lookup returns; an earlier target is kept only
    // without a path or root.
    if (root && !path.empty())
        setTarget(findWidgetByPath(splitWidgetPath(path), root));
    if (!target && defaultTarget)
        setTarget(defaultTarget);
    return target.get();
}

bool EffectorWidget::deserialize(const TiXmlElement* element)
{
    path = getXmlAttribute(element, "path");
    return Effector::deserialize(element);
}

std::unique_ptr<EffectorWidget> createEffectorByName(const std::string& name)
{
    return createObject<EffectorWidget>(name);
}

/*
 * Plays a skeleton animation as a widget. The layout gives file, animation and looping, and the
 * skeleton itself exists only between loadResources() and unloadResources(), so whatever uses it
 * checks for null first.
 */
#include "ui/widgets/SkeletonWidget.h"

#include "core/DataPath.h"
#include "core/Paths.h"
#include "core/Xml.h"

void SkeletonWidget::loadFromXml(const std::string& basePath, const TiXmlElement* element)
{
    Widget::loadFromXml(basePath, element);
    if (const std::string path = getXmlAttribute(element, "file"); !path.empty())
        file = resolveDataPath(basePath, path);
    animation = getXmlAttribute(element, "animation", animation);
    loop = getXmlAttributeInt(element, "loop", loop) != 0;
}

void SkeletonWidget::loadResources(bool asynchronous)
{
    // The asynchronous pass does nothing; the skeleton is built in the synchronous one.
    if (asynchronous || file.empty())
        return;
    skeleton = std::make_unique<SkeletonAnimation>();
    // After a failed load the widget stays empty and draws nothing.
    if (!skeleton->load(getAspectPath(file)))
        return skeleton.reset();
    // Brings in a flip that was set while there was no skeleton.
    skeleton->setFlip(flipX, flipY);
    skeleton->play(animation, loop);
}

void SkeletonWidget::unloadResources()
{
    skeleton.reset();
}

void SkeletonWidget::playAnimation(const std::string& name, SkeletonWidget* widget, bool loop)
{
    // The stored animation is unchanged, so the next load starts with that again.
    if (!name.empty() && widget && widget->skeleton)
        widget->skeleton->play(name, loop);
}

void SkeletonWidget::setFlip(bool x, bool y)
{
    Flip::setFlip(x, y);
    if (skeleton)
        skeleton->setFlip(x, y);
}

void SkeletonWidget::drawContent()
{
    if (skeleton)
        skeleton->draw();
}

void SkeletonWidget::update(double elapsedMs)
{
    if (skeleton)
        skeleton->update(elapsedMs);
    Widget::update(elapsedMs);
}

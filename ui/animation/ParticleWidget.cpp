/*
 * Wraps a particle system so that it loads, moves, draws and goes away with a widget. Updating
 * feeds it time and, when particles are to stay where they were emitted, the widget's global
 * place; drawing then cancels the widget's transform for them. A burst first stops emitting and is
 * removed once its last particles are gone.
 */
#include "ui/animation/ParticleWidget.h"

#include "core/DataPath.h"
#include "core/Paths.h"
#include "core/Xml.h"
#include "framework/Graphics.h"
#include "framework/ScreenMetrics.h"

ParticleWidget::ParticleWidget(const std::string& name, const std::string& file) : Widget(name), file(file) {}

ParticleWidget::~ParticleWidget() = default;

void ParticleWidget::setLifetime(double ms)
{
    lifetime = remaining = ms;
}

void ParticleWidget::loadFromXml(const std::string& basePath, const TiXmlElement* element)
{
    Widget::loadFromXml(basePath, element);
    if (!element)
        return;
    if (const char* path = element->Attribute("file"))
        file = resolveDataPath(basePath, path);
    // The present value is the default, so a choice made in code survives a missing attribute.
    localpos = getXmlAttributeInt(element, "localpos", localpos) != 0;
    // Only the position comes from the layout; the size is set to 10 by 10.
    setRect({getRect().x, getRect().y, 10, 10});
}

void ParticleWidget::loadResources(bool)
{
    if (file.empty())
        return;
    system = loadParticleSystem(getImagePath(file));
    system->setGlobalCoordinates(!localpos);
}

void ParticleWidget::unloadResources()
{
    system.reset();
}

void ParticleWidget::setVisible(bool visible)
{
    Widget::setVisible(visible);
    if (visible && system)
        system->restart();
}

void ParticleWidget::setPositionXY(float x, float y)
{
    setPosition({x, y, 0});
}

void ParticleWidget::willDisappear()
{
    Widget::willDisappear();
    if (lifetime != 0)    // a burst does not outlive its screen
    {
        unloadResources();
        markedForRemoval = true;
    }
}

void ParticleWidget::update(double elapsedMs)
{
    updateSystem(elapsedMs);
    Widget::update(elapsedMs);
}

void ParticleWidget::updateSystem(double elapsedMs)
{
    if (!system)
        return;

    if (isVisible())
    {
        if (!localpos)
        {
            // In this mode the emitter itself follows the widget, while particles already out stay
            // behind.
            const ofPoint place = getGlobalTransform().transformPoint({});
            system->setPosition(place.x, place.y);
        }
        // The system counts in hundredths of a second: 16 ms become 1.6.
        const double hundredths = elapsedMs / 10;
        system->update(hundredths);
        // Runs down only while visible, so a hidden burst pauses. For a lifetime of 0 it goes
        // below 0 without effect, as both tests ask for a lifetime above 0.
        remaining -= elapsedMs;
        if (lifetime > 0 && remaining <= 0 && !system->isFinished())
            system->stopEmitting();
    }
    // Lies outside the visible branch, so a burst that has run out can also go while hidden.
    if (lifetime > 0 && remaining <= 0 && system->isFinished())
        markedForRemoval = true;
}

void ParticleWidget::drawContent()
{
    if (!system)
        return;

    ofPushMatrix();
    if (!localpos)    // back to the screen's coordinates, where the particles were left
    {
        const float units = ScreenMetrics::instance().contentScale;
        // Only the translation is a length and needs the content scale; rotation and scale factors
        // have no unit. The inverse then undoes the widget's own placement.
        Affine2D placed = getGlobalTransform();
        placed.tx *= units;
        placed.ty *= units;
        ofMultMatrix(placed.invert().toMatrix4x4());
    }
    ofPushStyle();
    system->draw();
    ofPopStyle();
    ofPopMatrix();
}

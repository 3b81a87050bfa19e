/*
 * Keeps trees of drawable graphics, each with children and a list of effectors that change it over
 * time. On update the children go first, then those marked for removal are deleted, then the
 * effectors run; draw walks the same tree and nests the transforms. A graphic deletes its children
 * and the effectors it owns, a container its graphics. An effector may clear the list while it
 * runs, so deletion waits until the outermost updateEffectors is done.
 */
#include "media/graphic/Graphic.h"

#include "framework/Graphics.h"
#include "framework/ScalingImage.h"
#include "framework/ScreenMetrics.h"
#include "media/graphic/Effectors.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace
{

// The stable partition keeps the rest in order, which is also the drawing order.
template <class Condition> void deleteWhere(std::vector<graphic::Graphic*>& graphics, Condition condition)
{
    const auto gone = std::ranges::stable_partition(graphics, [&](const auto* graphic) { return !condition(graphic); });
    for (graphic::Graphic* graphic : gone)
        delete graphic;
    graphics.erase(gone.begin(), gone.end());
}

}

namespace graphic
{

Graphic::~Graphic()
{
    clearEffectors();
    for (Graphic* child : children)
        delete child;
}

void Graphic::setAlpha(int alpha)
{
    color.a = alpha;
}

void Graphic::setColor(int r, int g, int b, int a)
{
    color = {float(r), float(g), float(b), float(a)};
}

void Graphic::setScale(float scale)
{
    scaleX = scaleY = scale;
    placeCorner();
}

void Graphic::setScaleX(float scale)
{
    scaleX = scale;
    placeCorner();
}

void Graphic::setScaleY(float scale)
{
    scaleY = scale;
    placeCorner();
}

void Graphic::setPosition(const ofPoint& centre)
{
    position = centre;
    placeCorner();
}

void Graphic::setTopLeft(const ofPoint& corner)
{
    setPosition(corner + ofPoint{getWidth() * scaleX / 2, getHeight() * scaleY / 2});
}

// topLeft is derived, so a setter of position or scale has to end here. Centre x 100, width 40 and
// scale 0.5 give a corner x of 90.
void Graphic::placeCorner()
{
    topLeft = position - ofPoint{getWidth() * scaleX / 2, getHeight() * scaleY / 2};
}

void Graphic::setOffset(const ofPoint& offset)
{
    this->offset = offset;
}

ofPoint Graphic::getOffset() const
{
    return offset;
}

void Graphic::setRotation(float radians)
{
    constexpr float fullTurn = 2 * pi;
    // fmod keeps the sign, so -pi / 2 needs a full turn added and becomes 3 * pi / 2.
    rotation = std::fmod(radians, fullTurn);
    if (rotation < 0)
        rotation += fullTurn;
}

int Graphic::getWidth() const
{
    return 0;
}

int Graphic::getHeight() const
{
    return 0;
}

void Graphic::draw()
{
    const ofPoint place = (position + offset) * ScreenMetrics::instance().contentScale;
    const auto drawChildren = [this](bool behind)
    {
        // z only picks the side of the parent; within a side the list's order counts.
        for (Graphic* child : children)
            if ((child->z < 0) == behind)
                child->draw();
    };

    ofPushMatrix();
    ofTranslate(place.x, place.y);
    ofRotateZ(rotation * 180 / pi);
    ofScale(scaleX, scaleY);
    drawChildren(true);
    drawSelf();
    drawChildren(false);
    ofPopMatrix();
}

void Graphic::drawSelf() {}

void Graphic::update(float seconds)
{
    for (size_t i = 0; i < children.size(); ++i)
        children[i]->update(seconds);
    deleteWhere(children, [](const Graphic* child) { return child->markedForRemoval; });
    updateEffectors(seconds);
}

void Graphic::addEffector(Effector* effector)
{
    effector->setTarget(this);
    effectors.push_back(effector);
    // Shows the first state now, not only after the next update. The target must be set by then.
    effector->step();
}

void Graphic::runEffector(Effector* effector)
{
    clearEffectors();
    addEffector(effector);
}

void Graphic::updateEffectors(float seconds)
{
    ++updates;
    for (size_t i = 0; i < effectors.size();)
    {
        Effector* effector = effectors[i];
        effector->update(seconds);
        // Comparing addresses works because an owned effector that was dropped is not deleted yet,
        // so no new one can have its address.
        if (i >= effectors.size() || effectors[i] != effector)
            i = 0;    // it has cleared the list; all that stand there now are new
        else if (!effector->isFinished())
            ++i;
        else
        {
            effectors.erase(effectors.begin() + i);
            dropEffector(effector);
        }
    }
    // Only the outermost call deletes, as an inner one may come from an effector that is still
    // running.
    if (--updates == 0)
        for (Effector* effector : std::exchange(dropped, {}))
            delete effector;
}

void Graphic::clearEffectors()
{
    for (Effector* effector : std::exchange(effectors, {}))
        dropEffector(effector);
}

void Graphic::dropEffector(Effector* effector)
{
    // One that is not owned only leaves the list; deleting it is up to others.
    if (!effector->ownedByGraphic)
        return;
    if (updates > 0)
        dropped.push_back(effector);
    else
        delete effector;
}

void Graphic::finishEffectors()
{
    constexpr int patience = 100'000;    // steps: one that was halted never finishes
    const auto isBusy = [](const Effector* effector) { return !effector->endless && !effector->isFinished(); };
    // At most 100,000 steps of 0.01 s, about 1000 s at speed 1. Endless ones are not waited for,
    // but are cleared with the rest.
    for (int i = 0; i < patience && std::ranges::any_of(effectors, isBusy); ++i)
        updateEffectors(0.01f);
    clearEffectors();
}

bool Graphic::areEffectorsFinished() const
{
    // True for an empty list, false while an endless one is in it.
    return std::ranges::all_of(effectors, &Effector::isFinished);
}

bool Graphic::containsPoint(float x, float y) const
{
    // A mirrored graphic has a negative scale, but its box needs a positive size. Rotation and
    // offset do not count here.
    const float width = std::abs(getWidth() * scaleX), height = std::abs(getHeight() * scaleY);
    return ofRectangle{position.x - width / 2, position.y - height / 2, width, height}.inside(x, y);
}

RenderedImage::RenderedImage(ScalingImage* image) : image(image) {}

ScalingImage* RenderedImage::getImage() const
{
    return image;
}

int RenderedImage::getWidth() const
{
    return image ? image->getWidth() : 0;
}

int RenderedImage::getHeight() const
{
    return image ? image->getHeight() : 0;
}

void RenderedImage::drawSelf()
{
    if (!image)
        return;
    ofSetColor(color.r, color.g, color.b, color.a);
    // The origin is the graphic's centre, so a picture 40 wide starts at -20.
    image->draw(image->getWidth() / -2, image->getHeight() / -2);
}

GraphicsContainer::~GraphicsContainer()
{
    for (Graphic* graphic : graphics)
        delete graphic;
}

void GraphicsContainer::add(Graphic* graphic)
{
    graphics.push_back(graphic);
}

void GraphicsContainer::update(float seconds)
{
    for (size_t i = 0; i < graphics.size(); ++i)
        graphics[i]->update(seconds);
    // Property 0 marks a graphic that goes once its effectors are finished; without effectors it
    // goes in this same update.
    deleteWhere(graphics, [](const Graphic* graphic) { return graphic->has(0) && graphic->areEffectorsFinished(); });
}

void GraphicsContainer::drawAll()
{
    for (Graphic* graphic : graphics)
        graphic->draw();
}

void GraphicsContainer::findByProperty(std::vector<Graphic*>& found, int key, const std::string& value) const
{
    for (Graphic* graphic : graphics)
        if (graphic->has(key) && graphic->get(key) == value)
            found.push_back(graphic);
}

// Also deletes the graphic, so the pointer is dead afterwards; one that is not in the list is left
// alone.
void GraphicsContainer::remove(Graphic* graphic)
{
    deleteWhere(graphics, [&](const Graphic* other) { return other == graphic; });
}

}

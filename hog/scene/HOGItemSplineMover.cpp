/*
 * Flies a found thing, or a picture made for it, across the controller to its item in the task.
 * start() builds a container with the thing and its particles and queues the steps, update() plays
 * them until done is set, and finish() takes everything down. The thing sits in a slot inside the
 * container, so that it can be scaled while the container moves.
 */
#include "hog/scene/HOGItemSplineMover.h"

#include "hog/scene/HOGLayer.h"
#include "ui/PropertyValues.h"
#include "ui/animation/Actions.h"
#include "ui/animation/EffectorGroup.h"
#include "ui/animation/ParticleWidget.h"
#include "ui/animation/WidgetEffectors.h"
#include "ui/widgets/JImage.h"

namespace
{
constexpr double growMs = 750, flightMs = 1250, burstMs = 500;

ParticleWidget& addParticles(Widget& parent, const char* name, const char* file)
{
    auto particles = std::make_unique<ParticleWidget>(name, file);
    particles->localpos = false;
    particles->willAppear();
    particles->didAppear();
    return *parent.adopt(std::move(particles), 0);
}
}

HOGItemSplineMover::~HOGItemSplineMover()
{
    // May be the second call, after the landing; finish() leaves nothing behind that a repeat
    // could touch.
    finish();
}

void HOGItemSplineMover::start(const HOGFlyData& flight, Widget& controller)
{
    data = flight;
    // With either end gone nothing is built, but the controller still finds the mover done at its
    // next update and reports the landing.
    done = !data.source || !data.destinationWidget;
    if (done)
        return;

    container = std::make_unique<Widget>("Target");
    auto slotWidget = std::make_unique<Widget>("Slot");
    // Must come before the points are converted, since it may replace data.start with another
    // point in screen coordinates.
    Widget* picture = takePicture();
    const ofRectangle size = picture->getBounds();
    // Puts the middle of the picture on the slot's origin: one of 200 by 100 goes to (-100, -50).
    picture->setPositionXY(-size.width / 2, -size.height / 2);
    slotWidget->addChild(picture, 0);

    const Affine2D toController = controller.getGlobalTransform().invert();
    const ofRectangle item = data.destinationWidget->getBounds();
    data.start = toController.transformPoint(data.start);
    // The destination came in as the item's origin; half its size, (40, 20) for 80 by 40, moves it
    // to the middle.
    data.destination = toController.transformPoint(data.destination) + ofPoint{item.width / 2, item.height / 2};

    container->setPosition(data.start);
    controller.addChild(container.get(), 0);
    ParticleWidget& trail = addParticles(*container, "Fly", "/particles/almaz_fly.ps");
    trail.setVisible(false);
    addParticles(*container, "Before", "/particles/hog_before_flight.ps").setLifetime(burstMs);
    addTimeline(controller, *container->adopt(std::move(slotWidget), 0), trail);
}

// A picture made for flying, from where the thing was tapped; or the thing itself, which is gone from the scene then.
Widget* HOGItemSplineMover::takePicture()
{
    auto* scenery = dynamic_cast<HOGLayer*>(data.source.get());
    if (std::unique_ptr<JImage> image = scenery ? scenery->createFlyImage() : nullptr)
    {
        data.start = getPointProperty(scenery, "tap_global_pos");
        // The slot is to delete this picture, whereas a layer that flies itself still belongs to
        // the scenery.
        image->ownedByParent = true;
        return image.release();
    }
    layer = data.source;
    layer->removeFromParent();
    return layer.get();
}

void HOGItemSplineMover::addTimeline(Widget& controller, Widget& slot, Widget& trail)
{
    const ofPoint usual = {1, 1, 0};
    timeline.addEffector(std::make_unique<ActionScale>(&slot, usual, usual * 1.5f, growMs, easeFullArc));
    // Sits between growing and flying in the chain, so the trail stays hidden until the thing sets
    // off.
    auto showTrail = std::make_unique<EffectorWidgetSetVisible>(true);
    showTrail->setTarget(&trail);
    timeline.addEffector(std::move(showTrail));

    auto flight = std::make_unique<EffectorGroup>();
    flight->addEffector(std::make_unique<ActionScale>(&slot, usual, usual * 0.5f, flightMs, easeSinExpand));
    flight->addEffector(std::make_unique<ActionMoveSpline>(
        container.get(), buildPath(data.start, data.destination, controller.getBounds()), flightMs));
    timeline.addEffector(std::move(flight));
}

void HOGItemSplineMover::update(double elapsedMs)
{
    if (done)
        return;
    timeline.update(elapsedMs);
    done = timeline.isFinished();
}

void HOGItemSplineMover::finish()
{
    // The effectors point at the container and its children, so they go first. The layer is then
    // taken out before the container is destroyed, as the scenery still owns it.
    timeline.clear();
    if (layer)
    {
        layer->removeFromParent();
        layer->willDisappear();
        layer->didDisappear();
        layer = nullptr;
    }
    container.reset();
}

// Through the middles of all quarters of the screen but those where it begins and ends.
std::vector<ofPoint> HOGItemSplineMover::buildPath(const ofPoint& start, const ofPoint& destination,
                                                   const ofRectangle& area)
{
    const ofPoint middle = {area.width / 2, area.height / 2};
    // Bit 0 is the right half and bit 1 the half with the larger y, which numbers the quarters 0
    // to 3. In an area of 800 by 600, a flight from quarter 0 to 3 passes (600, 150) and (200,
    // 450); from 3 to 0 it passes them the other way round. If it begins and ends in the same
    // quarter, it visits the other three.
    const auto quarterOf = [&](const ofPoint& point) { return (point.x > middle.x) + 2 * (point.y > middle.y); };
    const int first = quarterOf(start), last = quarterOf(destination);
    const bool downwards = last < first || (first == 3 && last == 3);

    std::vector<ofPoint> path = {start};
    for (int i = 0; i < 4; ++i)
    {
        const int quarter = downwards ? 3 - i : i;
        if (quarter != first && quarter != last)
            path.push_back({middle.x * (0.5f + (quarter & 1)), middle.y * (0.5f + (quarter >> 1)), 0});
    }
    path.push_back(destination);
    return path;
}

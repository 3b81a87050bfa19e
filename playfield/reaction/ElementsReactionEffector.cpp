/*
 * Moves up to two widgets in straight lines until their centres meet in the middle of the target
 * rectangle.
 */
#include "playfield/reaction/ElementsReactionEffector.h"

#include "ui/Widget.h"

ElementsReactionEffector::ElementsReactionEffector(double duration, const ofRectangle& target, Widget* first,
                                                   Widget* second)
    : Effector(duration), flights{{first, {}}, {second, {}}}, meetingPoint(target.getCenter())
{
    modifier = easeSinExpand;
}

void ElementsReactionEffector::apply(float t)
{
    for (Flight& flight : flights)
    {
        if (!flight.widget)
            continue;
        const ofRectangle& rect = flight.widget->getRect();
        // The start is read in the first frame, not in the constructor, so a widget may still be
        // placed before the effector begins; later frames would read a centre that has already
        // shifted.
        if (!started)
            flight.start = rect.getCenter();
        const ofPoint centre = lerpPoint(flight.start, meetingPoint, t);
        flight.widget->setPositionXY(centre.x - rect.width / 2, centre.y - rect.height / 2);
    }
    started = true;
    finished = endsNow();
}

/*
 * Builds the flight for the reaction screen: each known ingredient gets an image that follows a
 * random curve from its former place to the meeting point, and the results wait there unseen. When
 * the duration is over the ingredients vanish and the results appear in the same moment; two or
 * more then slide apart. The screen owns the images, while the container gets plain pointers to
 * them.
 */
#include "playfield/reaction/LayoutReaction.h"

#include "core/Random.h"
#include "core/Strings.h"
#include "game/ElementImagesManager2.h"
#include "game/state/GameFlow.h"
#include "game/widgets/ElementImage.h"
#include "ui/WidgetTree.h"
#include "ui/animation/WidgetEffectors.h"

void LayoutReaction::setupFlight(const ReactionMessage& reaction)
{
    Widget* container = findChild("elements", true);
    const Game* game = gameFlow()->getGame(getGameName());
    if (!container || !game)
        return;

    int index = 0;
    // The index grows even for an unknown element, so the names "0" and "1" keep matching the
    // order of the message.
    for (const ReactionMessage::Element& element : reaction.elements)
        addSource(*container, *game, element, index++);
    index = 0;
    for (const ReactionMessage::Result& result : getResults())
        addResult(*container, *game, result.name, index++);
}

ElementImage* LayoutReaction::addElement(Widget& container, std::unique_ptr<ElementImage> image)
{
    ElementImage* added = image.get();
    container.addChild(added, 0, true);
    addOwnedWidget(std::move(image));
    return added;
}

// A point of the path: anywhere in the container where an element has room.
static ofPoint chooseWayPoint(const Widget& container)
{
    const ElementImagesManager2* images = getElementImages();
    const ofRectangle& area = container.getBounds();
    // Less the icon size, because the point is an upper left corner: in a container 300 high with
    // icons of 60, y stays below 240. The container has to be larger than an icon.
    const int y = randomIndex(static_cast<int>(area.height - images->getIconHeight()));
    const int x = randomIndex(static_cast<int>(area.width - images->getIconWidth()));
    return {static_cast<float>(x), static_cast<float>(y)};
}

void LayoutReaction::addSource(Widget& container, const Game& game, const ReactionMessage::Element& element, int index)
{
    const Game::ElementInfo* info = game.getElement(element.name);
    if (!info)
        return;

    const std::string name = intToString(index);
    // The rectangle was taken on another screen, so it is converted to the coordinates of the
    // container.
    const ofPoint start = convertPointToWidget(rectPosition(element.rect), nullptr, &container);
    const float width = element.rect.width, height = element.rect.height;
    ElementImage* image = addElement(container, std::make_unique<ElementImage>(info, name));
    image->setRect({start.x, start.y, width, height});

    auto flight = std::make_unique<EffectorWidgetSplineMove>();
    flight->duration = getDuration();
    flight->modifier = easeSinExpand;
    flight->setTarget(image);
    const ofPoint firstWayPoint = chooseWayPoint(container), secondWayPoint = chooseWayPoint(container);
    // The path moves the corner, so its end is half a size off the meeting point: an image of 60
    // by 60 meeting at (200, 150) ends at (170, 120).
    flight->points = {start, firstWayPoint, secondWayPoint, getMeetingPoint() - ofPoint{width / 2, height / 2}};
    addNamedEffector(name, std::move(flight));
    addEffector(makeVisibleAtTheEnd(image, false));
}

void LayoutReaction::addResult(Widget& container, const Game& game, const std::string& name, int index)
{
    ElementImage* image = addElement(container, std::make_unique<ElementImage>(game.getElement(name), "3"));
    const float width = image->getBounds().width, height = image->getBounds().height;
    const ofPoint centre = getMeetingPoint();
    image->setRect({centre.x - width / 2, centre.y - height / 2, width, height});
    image->setVisible(false);
    addEffector(makeVisibleAtTheEnd(image, true));

    const int count = static_cast<int>(getResults().size());
    if (count < 2)
        return;
    const float gap = 4;
    const float rowWidth = count * (width + gap) - gap;
    // The shift from the common centre: two results 60 wide make a row of 2 * 64 - 4 = 124 and
    // move by 0 + 30 - 62 = -32 and 64 + 30 - 62 = 32. The row also rises by half a height.
    const ofPoint place = {index * (width + gap) + width / 2 - rowWidth / 2, -height / 2};
    const float delaySeconds = getDuration() / 1000;
    addEffector(EffectorWidgetMove::createMoveBy(image, place, delaySeconds, 1));
}

/*
 * Shows one open group and animates it open and shut. setGroup and willAppear rebuild the content
 * through refreshElementList, which releases the old icons, sorts the elements, puts the layout's
 * parts back to full size and has the subclass build new icons. The play methods turn a list of
 * steps into a chain in effects, which update advances; while it runs, new touches and the close
 * button are ignored. After a closing the content has to be rebuilt before the next opening,
 * because closing leaves the parts shrunk to a point and opening takes their present rectangles
 * for the full size.
 */
#include "playfield/landscape/BaseGroupLandscapeWidgetElements.h"

#include "game/state/GameFlow.h"
#include "game/widgets/ElementImage.h"
#include "game/widgets/GroupImage.h"
#include "media/ImageLoaderThread.h"
#include "media/sound/SoundManager.h"
#include "playfield/landscape/BaseGroupLandscapeGameWidget.h"
#include "playfield/landscape/PaneEffects.h"
#include "ui/WidgetTree.h"
#include "ui/animation/Actions.h"
#include "ui/animation/EffectorChain.h"
#include "ui/text/AlphabetSortOrder.h"
#include "ui/widgets/Label.h"

#include <algorithm>

void BaseGroupLandscapeWidgetElements::setGroup(const std::string& name)
{
    group = name;
    refreshElementList();
}

void BaseGroupLandscapeWidgetElements::willAppear()
{
    Widget::willAppear();
    // didDisappear has dropped icons and elements but kept the group's name, from which they are
    // built again.
    refreshElementList();
}

void BaseGroupLandscapeWidgetElements::didDisappear()
{
    // Has to come before releaseImages, which would drop the running effects halfway.
    effects.finish();
    if (auto* sketch = findChildOf<JImage>("group_sketch"))
        sendEvent("GROUP_HIDE_AD", sketch, sketch);
    releaseImages();
    elements.clear();
    Widget::didDisappear();
}

void BaseGroupLandscapeWidgetElements::update(double elapsedMs)
{
    effects.update(elapsedMs);
    // A picture that isn't loaded yet is asked for again in each frame until it is ready.
    if (isSketchMissing)
        showSketch();
    Widget::update(elapsedMs);
}

// Elements that still grow are tiny, and a hasty hand would take up another one than it meant.
bool BaseGroupLandscapeWidgetElements::touchDown(const ofPoint& point)
{
    return !isAnimating() && Widget::touchDown(point);
}

// What the pane shows

static bool elementsLessInPane(const Game::ElementInfo* a, const Game::ElementInfo* b)
{
    // Elements not found yet come first: "salt" with count 0 stands before "ash" with count 3. The
    // alphabet decides only between two that are both found or both missing.
    const bool foundA = a->count != 0, foundB = b->count != 0;
    return foundA == foundB ? lessByLocalizedName(a->name, b->name) : foundB;
}

std::string BaseGroupLandscapeWidgetElements::getSketchPath(const std::string& group)
{
    return group.empty() ? "" : "groups/sketch/" + group + ".png";
}

void BaseGroupLandscapeWidgetElements::showSketch()
{
    const std::string path = getSketchPath(group);
    isSketchMissing = !isImageReady(path);
    setChildImage(*this, "group_sketch", isSketchMissing ? "" : path);
}

void BaseGroupLandscapeWidgetElements::refreshElementList()
{
    releaseImages();
    elements.clear();
    showSketch();
    const GameFlow* flow = gameFlow();
    Game* game = flow ? flow->getCurrentGame() : nullptr;
    // The old content is gone by now, so without a group or a game the pane stays empty.
    if (group.empty() || !game)
        return;
    elements = game->getGroupElements(group, false);
    std::stable_sort(elements.begin(), elements.end(), elementsLessInPane);
    showGroup();
    buildElements();
}

void BaseGroupLandscapeWidgetElements::showGroup()
{
    if (Widget* place = findChild("group_placeholder", true))
    {
        auto image = std::make_unique<GroupImage>(group, "group");
        image->willAppear();
        image->setRect(place->getBounds());
        image->delegate = this;
        groupImage = place->adopt(std::move(image), 0);
    }
    if (auto* sketch = findChildOf<JImage>("group_sketch"))
    {
        // A closing has left the picture as an invisible point; moveParts relies on the full
        // rectangle being back.
        sketch->setRect(sketch->getOriginalRect());
        sketch->setAlpha(1);
    }
    if (auto* name = findChildOf<Label>("group_name"))
    {
        name->setText(true, group);
        name->setAlpha(1);
    }
    if (Widget* frame = findChild("group_frame"))
        frame->setRect(frame->getOriginalRect());
}

void BaseGroupLandscapeWidgetElements::releaseImages()
{
    // The table has to let go of these icons while they still exist.
    if (delegate)
        delegate->forgetElementsOf(*this);
    effects.clear();
    // The button is removed in the same loop as the icons. It is null as long as no group has been
    // shown, hence the check.
    icons.push_back(groupImage.get());
    for (const WidgetPointer<Widget>& icon : icons)
        if (icon)
            icon->getParent()->removeChild(icon.get());
    icons.clear();
}

void BaseGroupLandscapeWidgetElements::addImage(Widget& place, std::unique_ptr<Widget> icon)
{
    icon->willAppear();
    icon->didAppear();
    icon->setPositionXY(0, 0);
    const ofRectangle &size = icon->getRect(), &room = place.getBounds();
    // An icon too large in one direction takes the whole room and loses its proportions: 120 by 80
    // in a place of 100 by 100 becomes 100 by 100. A smaller one keeps its size.
    if (size.width > room.width || size.height > room.height)
        icon->setRect(room);
    icons.push_back(place.adopt(std::move(icon), 0));
}

std::vector<Widget*> BaseGroupLandscapeWidgetElements::getImages() const
{
    std::vector<Widget*> list;
    for (const WidgetPointer<Widget>& icon : icons)
        list.push_back(icon.get());
    return list;
}

ofRectangle BaseGroupLandscapeWidgetElements::getPlaceholderRect()
{
    Widget* place = findChild("group_placeholder", true);
    if (!place)
        return {};
    // The placeholder may lie deeper in the layout, so its corner is converted into this widget's
    // coordinates.
    const ofPoint corner = convertPointToWidget({}, place, this);
    return {corner.x, corner.y, place->getBounds().width, place->getBounds().height};
}

BaseElementImage* BaseGroupLandscapeWidgetElements::findElement(const std::string& elementName) const
{
    for (const WidgetPointer<Widget>& icon : icons)
        if (auto* image = dynamic_cast<BaseElementImage*>(icon.get()); image && image->getElementName() == elementName)
            return image;
    return nullptr;
}

BaseElementImage* BaseGroupLandscapeWidgetElements::findElementImage(const std::string& elementName) const
{
    // Compares part of the widget's name, unlike findElement, which wants the whole element name:
    // "air" also finds an icon named "airplane" if that comes first, and an empty name finds the
    // first element icon.
    for (const WidgetPointer<Widget>& icon : icons)
        if (auto* image = dynamic_cast<BaseElementImage*>(icon.get());
            image && image->getName().find(elementName) != std::string::npos)
            return image;
    return nullptr;
}

void BaseGroupLandscapeWidgetElements::buttonClicked(JButton* button)
{
    // The table finds the side by this pointer and starts the closing there; a second click during
    // the animation is ignored.
    if (button == groupImage.get() && !isAnimating() && delegate)
        delegate->closeGroup(this, group, false);
}

// Opening and closing

std::vector<Widget*> BaseGroupLandscapeWidgetElements::getMovingParts()
{
    // The group's name is left out, as it fades but keeps its size; fadeParts adds it.
    std::vector<Widget*> parts = getImages();
    for (Widget* part : {findChild("group_sketch", true), findChild("group_frame")})
        if (part)
            parts.push_back(part);
    return parts;
}

std::unique_ptr<EffectorGroup> BaseGroupLandscapeWidgetElements::fadeParts(float from, float to, double duration,
                                                                           const Widget* except)
{
    std::vector<Widget*> parts = getMovingParts();
    if (Widget* name = findChild("group_name", true))
        parts.push_back(name);
    auto movements = std::make_unique<EffectorGroup>();
    // With except null nothing is left out.
    for (Widget* part : parts)
        if (part != except)
            movements->addEffector(fadeEffect(part, from, to, duration));
    return movements;
}

// Everything but the name grows out of its own centre, or shrinks back into it.
std::unique_ptr<Effector> BaseGroupLandscapeWidgetElements::moveParts(bool open, double duration)
{
    auto movements = open ? fadeParts(0, 1, duration) : fadeParts(1, 0, duration);
    for (Widget* part : getMovingParts())
    {
        // The rectangle is read when the effect is built, so the part has to be at full size at
        // that moment, for closing as well as for opening.
        const ofRectangle full = part->getRect(), point = collapse(full);
        movements->addEffector(rectangleEffect(part, open ? point : full, open ? full : point, duration));
    }
    // On opening the event waits until the picture is fully there; on closing it goes out at once,
    // before the picture has shrunk.
    movements->addEffector(open ? announceSketch("SHOW_FRAMED_BANNER", duration)
                                : announceSketch("HIDE_FRAMED_BANNER", 0));
    return movements;
}

std::unique_ptr<Effector> BaseGroupLandscapeWidgetElements::announceSketch(const std::string& event, double delay)
{
    auto action = std::make_unique<ActionSendEvent>(event);
    action->setTarget(findChild("group_sketch", true));
    action->delay = delay;
    return action;
}

void BaseGroupLandscapeWidgetElements::play(Steps steps)
{
    // The steps run one after another, while the effects inside a group of them run together.
    auto chain = std::make_unique<EffectorChain>();
    for (std::unique_ptr<Effector>& step : steps)
        chain->addEffector(std::move(step));
    effects.addEffector(std::move(chain));
    effects.update(0);    // so that nothing flashes up for one frame
}

void BaseGroupLandscapeWidgetElements::playOpenEffect(double duration)
{
    Steps steps;
    steps.push_back(setVisibleEffect(this, true));
    steps.push_back(setVisibleEffect(groupImage.get(), false));
    steps.push_back(moveParts(true, duration));
    steps.push_back(setVisibleEffect(groupImage.get(), true));
    play(std::move(steps));    // the closed groups make the sound
}

void BaseGroupLandscapeWidgetElements::playCloseEffect(double duration)
{
    Steps steps;
    steps.push_back(setVisibleEffect(groupImage.get(), false));
    steps.push_back(moveParts(false, duration));
    steps.push_back(setVisibleEffect(this, false));
    // The whole widget is hidden by now; the button is only put back so that it isn't missing when
    // the widget is shown again.
    steps.push_back(setVisibleEffect(groupImage.get(), true));
    play(std::move(steps));
    playSoundIfEnabled("group_close");
}

void BaseGroupLandscapeWidgetElements::playOpenWithElementEffect(const std::string& element, double duration,
                                                                 double delay)
{
    auto appearing = fadeParts(0, 1, duration);
    appearing->addEffector(announceSketch("SHOW_FRAMED_BANNER", duration));

    Steps steps;
    steps.push_back(setVisibleEffect(groupImage.get(), false));    // it is on its way
    steps.push_back(setVisibleEffect(this, true, delay));
    steps.push_back(std::move(appearing));
    steps.push_back(setVisibleEffect(groupImage.get(), true));
    // With a duration and a delay of 700 ms each, the pane starts to appear at 700, is complete at
    // 1400, and at 2100 only the element is left. If the element isn't in the group, findElement
    // gives null and everything fades.
    steps.push_back(fadeParts(1, 0, duration, findElement(element)));
    steps.push_back(setVisibleEffect(groupImage.get(), false));
    play(std::move(steps));
}

/*
 * Shows a list through a window by moving one inner widget, which holds the items. Child access is
 * forwarded to that widget, so callers see the items as the view's own children. A press goes to
 * an item first and turns into a drag once it moves along an open axis; the release leaves a
 * velocity, which update() uses up frame by frame. The wheel and scrollToChild() only set that
 * velocity too, so all of them share the same rolling and the same return from the ends. Positions
 * of the content are zero at the start and negative further on.
 */
#include "ui/widgets/ScrollView.h"

#include "core/DataPath.h"
#include "core/JsonDocument.h"
#include "core/Xml.h"
#include "framework/Graphics.h"
#include "framework/ScreenMetrics.h"
#include "media/ImageLoaderThread.h"
#include "ui/Screens.h"
#include "ui/text/SimpleMessageQueue.h"

#include <algorithm>
#include <cmath>
#include <utility>

// The logarithm is negative, so a speed v rolls out over -v / friction. Setting a speed of
// friction * d therefore moves the content by -d in the end, which the wheel and scrollToChild()
// rely on.
static const float friction = std::log(0.03f);    // of its speed, the content keeps 3 % after a second
static const float longestTap = 10;               // a press that moves farther is no click any more
static const double sliderMs = 500;               // from the last movement until the slider has faded
static const std::string contentEvent = "event_scrollview_content_changed";

namespace
{
struct Content : Widget
{
    // The parent deletes it, so the view has no destructor for it.
    Content() : Widget("content") { ownedByParent = true; }
    void draw() override {}    // the view does, as its items shrink at the edges
};
}

ScrollView::ScrollView(const std::string& name) : Widget(name), content(new Content)
{
    // The call has to name Widget: the view's own addChild() would hand the content to itself.
    Widget::addChild(content);
}

void ScrollView::loadFromXml(const std::string& basePath, const TiXmlElement* element)
{
    Widget::loadFromXml(basePath, element);
    if (!element)
        return;

    const std::string mode = getXmlAttribute(element, "slider_mode");
    sliderMode = mode == "none" ? SliderNone : mode == "always" ? SliderAlways : SliderAuto;
    const std::string scroll = getXmlAttribute(element, "scroll", "ver");
    // "ver" opens the vertical axis alone and "hor" the horizontal one alone. A value with
    // neither, such as "both", opens both, and the items are then stacked in a column.
    horizontal = scroll.find("hor") != std::string::npos || scroll.find("ver") == std::string::npos;
    vertical = scroll.find("hor") == std::string::npos;
    content->horizontalFlow = !vertical;
    autoLayout = getXmlAttributeInt(element, "auto_layout", autoLayout) != 0;
    yOffset = getXmlAttributeInt(element, "y_offset", yOffset);
    forceBorder = getXmlAttributeBool(element, "force_border", forceBorder);
    clip = getXmlAttributeInt(element, "clip", clip) == 1;

    slider.path = resolveDataPath(basePath, getXmlAttribute(element, "slider", "/interface/scroller.png"));
    // Without the attribute the slider's left side stands on the right edge of the view.
    sliderPosition.x = getXmlAttributeInt(element, "sliderx", getRect().width);
    arrow.path =
        resolveDataPath(basePath, getXmlAttribute(element, "arrow_image_down", "/interface/arrow_shop_down.png"));
    arrowsShown = getXmlAttributeBool(element, "arrow_vertical_show", arrowsShown);
}

// Items

void ScrollView::addChild(Widget* child, int z, bool resort)
{
    if (child)
        child->transform.setPivot({0, 0, 0});    // shrinks towards its corner
    content->addChild(child, z, resort);
}

void ScrollView::removeChild(Widget* child)
{
    content->removeChild(child);
}

void ScrollView::removeAllChildren()
{
    content->removeAllChildren();
}

// This and the forwarders around it hide the content, so a search by name starts among the items.
Widget* ScrollView::findChild(std::string_view name, bool recursive)
{
    return content->findChild(name, recursive);
}

void ScrollView::setButtonDelegate(JButtonDelegate* delegate, bool recursive)
{
    content->setButtonDelegate(delegate, recursive);
}

const WidgetList& ScrollView::getChildren() const
{
    return content->getChildren();
}

WidgetList& ScrollView::getChildren()
{
    return content->getChildren();
}

void ScrollView::layoutChildren()
{
    content->layoutChildren();
}

bool ScrollView::fitToChildren(bool)
{
    // Cleared first, as this call does what the event asked for. Hidden items are skipped and
    // leave no gap: with ten items of 100, hiding one moves the last from 900 to 800.
    contentChanged = false;
    float x = xOffset, y = yOffset;
    for (Widget* item : getChildren())
    {
        if (!autoLayout || !item->isVisible())
            continue;
        const ofRectangle& rect = item->getRect();
        // The exchange gives the item the old end of the stack and moves that end on by the item's
        // size. The other coordinate stays as it was.
        if (vertical)
            item->setPositionXY(rect.x, std::exchange(y, y + rect.height));
        else
            item->setPositionXY(std::exchange(x, x + rect.width), rect.y);
    }

    content->setSize({});    // that of an empty list
    content->fitToChildren(true);
    ofRectangle rect = content->getRect();
    // Leaves as much room after the last item as yOffset makes before the first; a negative offset
    // adds none.
    rect.height += std::max(yOffset, 0);
    content->setRect(rect);
    return true;
}

bool ScrollView::onEvent(const Event& event)
{
    // Only notes the change. The next update() stacks the items, once for however many events came
    // before it.
    contentChanged |= event.name == contentEvent;
    return false;
}

// Appearing

void ScrollView::loadResources(bool asynchronous)
{
    for (Picture* picture : {&slider, &arrow})
    {
        // The asynchronous pass leaves the image unset; the synchronous one fills it.
        if (asynchronous)
            preloadImage(picture->path, 0);
        else
            picture->image = holdImage(picture->path);
    }
}

void ScrollView::unloadResources()
{
    slider.image.reset();
    arrow.image.reset();
}

void ScrollView::willAppear()
{
    Widget::willAppear();
    scrolled = false;
    // The items must be stacked before the request is taken, since scrollToChild() reads their
    // positions.
    fitToChildren(false);
    takePendingRequest();
    hearWhileShown({contentEvent});
}

void ScrollView::didDisappear()
{
    // A drag left open here would keep the list from rolling and make scrollToChild() refuse when
    // the view is shown again.
    dragging = false;
    itemHasTouch = false;
    Widget::didDisappear();
}

void ScrollView::takePendingRequest()
{
    SimpleMessageQueue* messages = getMessageQueue();
    if (!messages)
        return;
    const JsonDocument request(messages->getMessage("q_scroll_to_element"));
    const std::string view = request.child("scrollID").asString(), item = request.child("itemID").asString();
    // An empty itemID is refused, as it could match an item without a name. An empty scrollID
    // means whichever view reads the message.
    if (!item.empty() && (view.empty() || view == getName()))
        scrollToChild(content->findChild(item, true));
}

void ScrollView::scrollToChild(Widget* item)
{
    while (item && item->getParent() != content)
        item = item->getParent();    // it stands in one that decides whether it shows
    if (dragging || !item)
        return;
    // Where the item now stands in the view. With item 4 at 400 and the list at its start the
    // speed is friction * 400, about -1403 units a second, and that rolls out after 400 units. An
    // item near the end gets too much speed, and glideAlong() holds the list at its end.
    const ofPoint distance = content->getPosition() + item->getPosition();
    if (vertical)
        velocity.y = friction * (distance.y - yOffset);    // friction stops it there
    if (horizontal)
        velocity.x = friction * (distance.x - xOffset);
}

void ScrollView::scrollToStart()
{
    velocity = {};
    content->setPositionXY(0, 0);
}

// Input. A press belongs to an item until it moves.

bool ScrollView::touchDown(const ofPoint& point)
{
    const ofPoint local = toLocal(point);
    if (!getBounds().inside(local))
        return false;

    // A press stops a list that still rolls.
    velocity = {};
    lastTouch = local;
    lastStep = {};
    lastStepMs = sinceLastStep = 0;
    dragLength = 0;
    itemHasTouch = content->touchDown(local);
    dragging = !itemHasTouch;
    return true;
}

bool ScrollView::touchMoved(const ofPoint& point)
{
    const ofPoint local = toLocal(point);
    const ofPoint step = local - lastTouch;
    // The first movement along an open axis takes the press from the item, but the item isn't told
    // yet: a drag of up to longestTap still ends as a click.
    if (itemHasTouch && ((horizontal && step.x != 0) || (vertical && step.y != 0)))
    {
        itemHasTouch = false;
        dragging = true;
    }
    if (dragging)
        drag(local);
    else
        content->touchMoved(local);
    return true;
}

void ScrollView::drag(const ofPoint& point)
{
    ofPoint step = point - lastTouch;
    lastTouch = point;
    // Adds up the whole way on both axes, so moving out and back counts as well.
    dragLength += std::abs(step.x) + std::abs(step.y);
    if (dragLength > longestTap)
        letGoOfItem();

    const ofRectangle& rect = content->getRect();
    const auto limit = [&](bool isOpen, float position, float step, float length, float room)
    {
        if (!isOpen)
            return 0.0f;
        // For 1000 units of content in a view of 300 the position is held between -700 and 0.
        // Content shorter than the view gets 0 for both limits and stays put.
        return forceBorder ? std::clamp(position + step, std::min(room - length, 0.0f), 0.0f) - position : step;
    };
    step.x = limit(horizontal, rect.x, step.x, rect.width, getBounds().width);
    step.y = limit(vertical, rect.y, step.y, rect.height, getBounds().height);
    content->setPositionXY(rect.x + step.x, rect.y + step.y);
    if (vertical)
    {
        sliderTimer = sliderMs;
        scrolled = true;
    }

    // The moves within one frame are one step.
    if (sinceLastStep > 0)
    {
        lastStepMs = std::exchange(sinceLastStep, 0);
        lastStep = {};
    }
    // Holds the step as it was really made, after the limits, so pushing against a fixed border
    // gives no speed.
    lastStep = lastStep + step;
}

// Makes a pressed item forget its press without a click.
void ScrollView::letGoOfItem()
{
    // Outside the item, so its release isn't taken for a click.
    const ofPoint farAway = {-1, -100000};
    content->touchMoved(farAway);
    content->touchUp(farAway);
}

bool ScrollView::touchUp(const ofPoint& point)
{
    if (dragging)
    {
        // Moving 30 units in 50 ms gives 600 units a second, but if the finger then rests for 10
        // seconds, only 3. With no update() during the press the time is 0 and the speed stays at
        // the zero set by touchDown().
        const double stepMs = std::max(lastStepMs, sinceLastStep);    // slow when it was held still at last
        if (stepMs > 0)
            velocity = lastStep * (1000 / stepMs);
    }
    const bool isTap = !dragging || dragLength <= longestTap;
    // Cleared before the item hears of the tap, so that a click handler may call scrollToChild(),
    // which refuses during a drag. The velocity is set by then too, and the handler's own wins.
    dragging = itemHasTouch = false;
    if (isTap)
        content->touchUp(toLocal(point));
    return true;
}

void ScrollView::touchCancelled(const ofPoint& point)
{
    dragging = itemHasTouch = false;
    content->touchCancelled(toLocal(point));
}

bool ScrollView::mouseMoved(const ofPoint& point)
{
    const ofPoint local = toLocal(point);
    return getBounds().inside(local) && content->mouseMoved(local);
}

bool ScrollView::mouseScrolled(const ofPoint& delta)
{
    const ofPoint pointer = getPointerPosition();
    // The event brings only the turn, so the pointer is looked up and brought into the view's
    // coordinates.
    if (!getBounds().inside(getGlobalTransform().invert().transformPoint(pointer)))
        return false;

    const ofRectangle& rect = content->getRect();
    const auto turn = [&](float& speed, float delta, float position, float length, float room)
    {
        // Turning against an end that is already reached adds no speed, so the list isn't pushed
        // out of its range.
        const bool isAtStart = position >= 0, isAtEnd = room >= length + position;
        if ((delta < 0 && isAtStart) || (delta > 0 && isAtEnd))
            return;
        // Turns add up: two of 120 in quick succession move the list by 240.
        speed += delta * friction;
        sliderTimer = sliderMs;
    };
    if (vertical)
        turn(velocity.y, delta.y, rect.y, rect.height, getBounds().height);
    if (horizontal)    // a row alone also follows the usual wheel
        turn(velocity.x, vertical || delta.x != 0 ? delta.x : delta.y, rect.x, rect.width, getBounds().width);
    return true;
}

// Movement

void ScrollView::update(double elapsedMs)
{
    if (contentChanged)
        fitToChildren(false);
    ofRectangle rect = content->getRect();
    // The content is at least as large as the view. Otherwise glideAlong() would see a gap behind
    // a short list, 200 units for 100 in a view of 300, and push the list down.
    rect.width = std::max(rect.width, getBounds().width);
    rect.height = std::max(rect.height, getBounds().height);
    content->setRect(rect);
    Widget::update(elapsedMs);

    // During a drag only the time since the last step is counted, which touchUp() needs for the
    // speed.
    if (dragging)
        sinceLastStep += elapsedMs;
    else if (elapsedMs > 0)
        glide(elapsedMs);
    updateSlider(elapsedMs);
    arrowTimer += elapsedMs;
}

// Rolls out, and comes back when it went past an end.
static float glideAlong(float position, float& speed, float length, float room, double elapsedMs)
{
    if (std::abs(speed) > 1)
    {
        // The exact solution for a speed that decays evenly, so the distance doesn't depend on the
        // frame rate. For 600 units a second it gives 166 in the first second and 171 in all.
        const float kept = std::exp(elapsedMs / 1000 * friction);
        position += (kept - 1) * speed / friction;
        speed *= kept;
    }
    // How far the content must move to fill the view again: -74 at position 74, and 50 at -750 for
    // 1000 units in a view of 300.
    const float gap = position > 0 ? -position : std::max(room - (length + position), 0.0f);
    if (gap == 0)
        return position;
    speed *= 0.7f;
    // Half the gap goes in each frame, 74 to 37 to 18.5, and the last tenth at once, so that the
    // end is met exactly.
    return std::abs(gap) > 0.1f ? position + gap / 2 : position + gap;
}

void ScrollView::glide(double elapsedMs)
{
    const ofRectangle& rect = content->getRect();
    ofPoint position = content->getPosition();
    if (horizontal)
        position.x = glideAlong(position.x, velocity.x, rect.width, getBounds().width, elapsedMs);
    if (vertical)
        position.y = glideAlong(position.y, velocity.y, rect.height, getBounds().height, elapsedMs);
    content->setPosition(position);
}

void ScrollView::updateSlider(double elapsedMs)
{
    if (!slider.image)
        return;
    const float track = std::max(getBounds().height - slider.image->getHeight(), 0.0f);
    const float hidden = content->getRect().height - getBounds().height;
    // With 700 units hidden and a track of 250, content at -350 puts the slider at 125.
    sliderPosition.y = hidden > 0 ? std::clamp(-content->getRect().y * track / hidden, 0.0f, track) : 0;
    if (!dragging)
        sliderTimer = std::max(sliderTimer - elapsedMs, 0.0);
}

// Drawing

void ScrollView::drawContent()
{
    const float units = ScreenMetrics::instance().contentScale;
    const ofPoint position = content->getPosition();
    ofPushMatrix();
    // The content's own draw() does nothing, so its offset is applied here, in pixels.
    ofTranslate(position.x * units, position.y * units);
    for (Widget* item : getChildren())
    {
        ofRectangle place = item->getRect();
        place.x += position.x;
        place.y += position.y;
        if (!rectsOverlap(place, getBounds()))
            continue;
        if (clip)
            item->draw();
        else
            drawShrinking(*item);
    }
    ofPopMatrix();

    if (getBounds().height < content->getRect().height)
    {
        drawSlider();
        drawArrows();
    }
}

// An item that leaves the view is squeezed against the edge and fades.
void ScrollView::drawShrinking(Widget& item)
{
    const auto squeeze = [](bool isOpen, float start, float length, float position, float room)
    {
        const float visible = std::min(start + position + length, room) - std::max(start + position, 0.0f);
        const float share = isOpen && length > 0 ? visible / length : 1;
        // The side that stays in place: the item's end when it leaves at the start of the view,
        // else its start.
        const float fixed = start + position < 0 ? start + length : start;
        // Scaling works from the content's origin, so this shift brings the fixed side back. An
        // item from 100 to 200 with the content at -150 is half visible: scaled to 50 to 100 and
        // shifted by 100, it fills 150 to 200, which is 0 to 50 in the view.
        return std::pair(share, fixed * (1 - share));
    };
    const ofRectangle& rect = item.getRect();
    const ofPoint position = content->getPosition();
    const auto [across, x] = squeeze(horizontal, rect.x, rect.width, position.x, getBounds().width);
    const auto [down, y] = squeeze(vertical, rect.y, rect.height, position.y, getBounds().height);
    if (across == 1 && down == 1)
        return item.draw();

    const float units = ScreenMetrics::instance().contentScale;
    ofPushMatrix();
    ofTranslate(x * units, y * units);
    ofScale(across, down);
    ofPushColorFactor(255, 255, 255, static_cast<int>(std::min(across, down) * 255));
    item.draw();
    ofPopColorFactor();
    ofPopMatrix();
}

void ScrollView::drawSlider()
{
    if (!slider.image || sliderMode == SliderNone)
        return;
    const double strength = sliderMode == SliderAlways ? 1 : sliderTimer / sliderMs;
    if (strength <= 0)
        return;
    ofSetColor(255, 255, 255, static_cast<int>(getAlpha() * strength * 255));
    slider.image->draw(sliderPosition.x, sliderPosition.y);
}

void ScrollView::drawArrows()
{
    // Only a vertical drag sets "scrolled"; the wheel leaves the arrow on until the end is
    // reached.
    if (!arrowsShown || !arrow.image || scrolled || isAtEnd())
        return;
    const float x = (getBounds().width - arrow.image->getWidth()) / 2 + arrowOffset;
    const float y = getBounds().height - arrow.image->getHeight() - 5;
    ofSetColor(255, 255, 255, static_cast<int>(std::cos(arrowTimer / 200) * 255 * getAlpha()));
    arrow.image->draw(x, y);
}

bool ScrollView::isAtEnd() const
{
    // Half a unit of tolerance absorbs rounding and the last bit of a roll.
    return content->getRect().y + content->getRect().height <= getBounds().height + 0.5f;
}

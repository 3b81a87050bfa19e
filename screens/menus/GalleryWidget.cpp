/*
 * Lays out a row of items around its middle and moves it by one number, getScroll(): the settled
 * scrollOffset plus the dragOffset of a drag under way. It is 0 with the first item in the middle
 * and falls by itemDistance for each item further on. Touches, the wheel and scrollTo() set
 * offsets, speeds or a target; update() turns them into movement, through followDrag() while
 * dragging and glide() otherwise. Then layoutItems() places, scales and fades the items and
 * refills drawList, on which draw() and the hit test rely.
 */
#include "screens/menus/GalleryWidget.h"

#include "core/Application.h"
#include "core/Config.h"
#include "core/Device.h"
#include "core/Random.h"
#include "core/Strings.h"
#include "core/Xml.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace
{
constexpr float longestTap = 10;     // a press that moves farther is a drag
constexpr float restingSpeed = 5;    // slower than this, the nearest item pulls the row to the middle
constexpr double frameMs = 1000.0 / 60;

// Pulled past an end, the row lags behind the pointer.
float stretch(float distance)
{
    return std::pow(distance, 0.7f);
}
}

void GalleryWidget::loadFromXml(const std::string& basePath, const TiXmlElement* element)
{
    Widget::loadFromXml(basePath, element);
    itemDistance = getXmlAttributeInt(element, "base_dist", -1);
    itemWidth = getXmlAttributeInt(element, "base_width", -1);
    itemHeight = getXmlAttributeInt(element, "base_height", -1);
    if (const Config* config = Application::instance()->getConfig(); config && config->has("scroll_moved_mult"))
        wheelStrength = ofToFloat(config->getString("scroll_moved_mult"));
}

// Items

void GalleryWidget::rebuildItems()
{
    items.clear();
    drawList.clear();
    std::vector<Widget*> replaceable;
    for (Widget* child : getChildren())
        if (child->isVisible())
            (child->isReplaceable() ? replaceable : items).push_back(child);
    for (Widget* child : replaceable)
        items.insert(items.begin() + chooseRandomPlace(getItemCount()), child);
}

int GalleryWidget::chooseRandomPlace(int count) const
{
    return count == 0 ? 0 : 1 + randomIndex(count);
}

void GalleryWidget::removeChild(Widget* child)
{
    Widget::removeChild(child);
    rebuildItems();
    layoutItems();
}

void GalleryWidget::layoutChildren()
{
    Widget::layoutChildren();
    rebuildItems();
    layoutItems();
}

float GalleryWidget::getMaximumScroll() const
{
    return std::max(getItemCount() - 1, 0) * itemDistance;
}

void GalleryWidget::layoutItems()
{
    drawList.clear();
    const float width = getBounds().width;
    if (width <= 0 || itemDistance <= 0)
        return;

    const ofPoint middle = transform.getPivot();
    const float scroll = getScroll(), end = -getMaximumScroll();
    // Within the ends the row follows exactly. With an end of -800, a scroll of -900 is shown as
    // about -825.
    float x = middle.x + (scroll > 0 ? stretch(scroll) : scroll < end ? end - stretch(end - scroll) : scroll);
    for (Widget* item : items)
    {
        const float distance = (x - middle.x) / width;
        // An item 200 from the middle of a row 1366 wide has a distance of 0.146, a weight of
        // 0.989 and a size of about 0.94.
        const float weight = std::cos(distance);
        const float size = std::pow(weight, 6);
        const ofPoint& scale = item->getOriginalScale();
        item->transform.setScale({scale.x * size, scale.y * size, 0});
        item->setAlpha(size);

        const float itemW = itemWidth == -1 ? item->getBounds().width : itemWidth;
        const float itemH = itemHeight == -1 ? item->getBounds().height : itemHeight;
        item->setRect({x - itemW / 2, middle.y - itemH / 2, itemW, itemH});
        // These fade faster than their item: the square of the cosine reaches 0 half a width away.
        for (Widget* picture : item->getChildren())
            if (picture->getName() == "rays" || picture->getName() == "rays_down")
                picture->setAlpha(std::pow(std::cos(distance * pi), 2));

        // Sorted by rising weight, so the item nearest the middle is drawn last, above its
        // neighbours; touchUp() takes the last entry for the item in front.
        if (std::abs(x - getBounds().getCenter().x) < (width + itemW) / 2)
            drawList.insert(std::ranges::upper_bound(drawList, weight, {}, &DrawnItem::weight), {item, weight});
        x += itemDistance;
    }
}

void GalleryWidget::draw()
{
    if (!isVisible())
        return;
    beginDraw();
    drawContent();
    for (const DrawnItem& item : drawList)
        item.widget->draw();
    endDraw();
}

// Appearing

std::string GalleryWidget::getSettingName() const
{
    return getPath() + "selectedElement";
}

void GalleryWidget::willAppear()
{
    Widget::willAppear();
    if (itemDistance == -1)
        itemDistance = getBounds().width / 2;
    rebuildItems();
    dragging = false;
    dragOffset = velocity = wheelVelocity = 0;

    // An animation under way keeps its place. Otherwise the saved index becomes an offset: 3 at
    // 200 apart gives -600.
    if (!animating)
        scrollOffset = -static_cast<float>(config().getSignedInt(getSettingName())) * itemDistance;

    // A new version of the game may have something new to show at the front.
    const std::string version = Device::instance()->getVersion();
    if (config().getString("config_gallery_version") != version)
    {
        config().setString("config_gallery_version", version);
        scrollTo(0);
    }
    layoutItems();
}

void GalleryWidget::didDisappear()
{
    config().setSignedInt(getSettingName(), getSelectedIndex());
    Widget::didDisappear();
}

// Scrolling

int GalleryWidget::getSelectedIndex() const
{
    // Without items the upper bound below would be -1, less than the lower one, which std::clamp
    // doesn't allow.
    if (items.empty())
        return -1;
    if (itemDistance <= 0)
        return 0;
    // Rounds to the nearest item, a tie to the lower one: an offset of -300 at 200 apart gives
    // ceil(1.0) = 1, and -310 gives ceil(1.05) = 2.
    const float nearest = std::ceil(-getScroll() / itemDistance - 0.5f);
    return static_cast<int>(std::clamp(nearest, 0.0f, static_cast<float>(getItemCount() - 1)));
}

void GalleryWidget::scrollTo(int index)
{
    // Leftover wheel speed would hold the animation up, since glide() then returns before it
    // reaches ease().
    velocity = wheelVelocity = 0;
    targetOffset = -index * itemDistance;
    animating = true;
}

void GalleryWidget::scrollNext()
{
    if (getSelectedIndex() < getItemCount() - 1)
        scrollTo(getSelectedIndex() + 1);
}

void GalleryWidget::scrollPrev()
{
    if (getSelectedIndex() >= 1)
        scrollTo(getSelectedIndex() - 1);
}

void GalleryWidget::scrollToItem(const Widget* item)
{
    if (!item || items.empty())
        return;
    const auto found = std::find(items.begin(), items.end() - 1, item);
    scrollTo(static_cast<int>(found - items.begin()));
}

void GalleryWidget::update(double elapsedMs)
{
    Widget::update(elapsedMs);
    if (dragging)
        followDrag(elapsedMs);
    else if (!items.empty())
        glide(elapsedMs);
    layoutItems();
}

// How fast the row would go on if it were let go now. The moves within one frame are one step.
void GalleryWidget::followDrag(double elapsedMs)
{
    if (elapsedMs <= 0)
        return;
    // Scaled to a sixtieth of a second: 10 units in 33.3 ms are a velocity of 5.
    velocity = (lastPoint.x - framePoint.x) * frameMs / elapsedMs;
    framePoint = lastPoint;
}

void GalleryWidget::glide(double elapsedMs)
{
    const float kept = 1 / (1 + elapsedMs * 0.01);
    // The wheel runs alone until its speed has died away; only then do the ends and the nearest
    // item pull.
    if (std::abs(wheelVelocity) > 0.001f)
    {
        wheelVelocity *= kept;
        scrollOffset += wheelVelocity * elapsedMs * 0.05;
        return;
    }

    velocity *= kept;
    scrollOffset += velocity * elapsedMs * 0.05;
    // At a speed of 5 or more the nearest item doesn't pull at all; at 2 the strength is 0.6, at
    // rest 1.
    const float strength = std::max(restingSpeed - std::abs(velocity), 0.0f) / restingSpeed;
    const float atEnds = std::clamp(scrollOffset, -getMaximumScroll(), 0.0f);
    if (animating)
        animating = ease(targetOffset, strength, elapsedMs) >= 1;
    else if (scrollOffset != atEnds)
        ease(atEnds, 2, elapsedMs);
    else
        ease(-getSelectedIndex() * itemDistance, strength, elapsedMs);
}

// Goes a twelfth of the way in each sixtieth of a second, times the strength. Returns what is left of it.
float GalleryWidget::ease(float target, float strength, double elapsedMs)
{
    // The power makes the result independent of the frame rate: at strength 1 a frame of 16.7 ms
    // leaves 11/12 of the way, and one of 33.3 ms leaves 121/144, as two short ones would.
    const float left = std::pow(1 - strength / 12, static_cast<float>(elapsedMs / frameMs));
    scrollOffset = target + (scrollOffset - target) * left;
    return std::abs(target - scrollOffset);
}

// Input

bool GalleryWidget::touchDown(const ofPoint& point)
{
    if (!containsPoint(point))
        return false;
    Widget::touchDown(point);
    velocity = wheelVelocity = 0;
    // framePoint must start here too, or the first followDrag() would measure from the previous
    // drag.
    pressPoint = lastPoint = framePoint = point;
    dragging = true;
    animating = false;
    return true;
}

bool GalleryWidget::touchMoved(const ofPoint& point)
{
    Widget::touchMoved(point);
    if (!dragging)
        return true;
    dragOffset = point.x - pressPoint.x;
    lastPoint = point;
    if (std::abs(dragOffset) >= longestTap)
        Widget::touchCancelled(point);    // the item under the pointer is moved, not pressed
    return true;
}

bool GalleryWidget::touchUp(const ofPoint& point)
{
    // The tap is judged before endDrag(), which sets dragOffset to 0.
    const bool isTap = std::abs(dragOffset) < longestTap;
    Widget* const tapped = isTap ? findItemAt(toLocal(point)) : nullptr;
    Widget* const front = drawList.empty() ? nullptr : drawList.back().widget;
    endDrag();

    // The release reaches a child only if it is in front and was the one pressed; a tap on another
    // item is cancelled and brings that item to the middle.
    if (tapped && tapped == front && tapped == input.getCapturedChild())
        return Widget::touchUp(point);
    Widget::touchCancelled(point);
    if (tapped != front)
        scrollToItem(tapped);
    return true;
}

void GalleryWidget::touchCancelled(const ofPoint& point)
{
    Widget::touchCancelled(point);
    endDrag();
}

void GalleryWidget::endDrag()
{
    // The drag moves into scrollOffset, so getScroll() stays the same and the row doesn't jump; a
    // second call adds nothing.
    scrollOffset += std::exchange(dragOffset, 0);
    dragging = false;
}

Widget* GalleryWidget::findItemAt(const ofPoint& point) const
{
    const auto found = std::find_if(drawList.rbegin(), drawList.rend(),
                                    [&](const DrawnItem& item) { return item.widget->getRect().inside(point); });
    return found == drawList.rend() ? nullptr : found->widget;
}

bool GalleryWidget::mouseScrolled(const ofPoint& delta)
{
    const float speed = -0.75f * delta.y * wheelStrength;
    // With a strength of 1 a delta of 120 gives -90, towards the later items. A turn beyond an end
    // changes nothing, though it still counts as handled.
    if ((speed < 0 && scrollOffset > -getMaximumScroll()) || (speed > 0 && scrollOffset < 0))
        wheelVelocity = speed;
    return true;
}

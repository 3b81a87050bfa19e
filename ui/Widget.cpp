/*
 * Runs the tree that screens are made of: updates, drawing, appearance and keys are passed down
 * from a widget to its children, while touches go through an InputRouting that remembers the child
 * which took the press. Adding or removing a child or changing the size only sets layoutDirty;
 * update() does the placing, so several changes cost one layout. Layout files and resources are
 * loaded late, by willAppear() or ahead of it by loadDeferred(), with xmlPending and
 * resourcesUnloaded telling what is still due. Removal deletes a child that is owned or marked and
 * merely lets go of the others.
 */
#include "ui/Widget.h"

#include "core/EventDispatcher.h"
#include "core/Paths.h"
#include "framework/Graphics.h"
#include "framework/ScreenMetrics.h"
#include "ui/ChildLayout.h"
#include "ui/CommandHandler.h"
#include "ui/LogicalClip.h"
#include "ui/WidgetXml.h"

#include <algorithm>
#include <utility>

Widget::Widget(const std::string& name) : name(name) {}

Widget::~Widget()
{
    linkAnchor.cut();
    removeFromParent();
    removeAllChildren();
}

template <class Call> void Widget::tellChildren(Call call)
{
    WidgetList::Walk walk(children);
    while (Widget* child = walk.next())
        call(*child);
}

void Widget::addChild(Widget* child, int z, bool resort)
{
    // A child that already has a parent keeps that parent and its z, though the list is still
    // sorted if asked. Ownership isn't set here; adopt() does that before it calls this.
    if (child && !child->parent)
    {
        children.append(child);
        child->z = z;
        child->parent = this;
        layoutDirty = true;
    }
    if (resort)
        children.sortByZ();
}

void Widget::removeChild(Widget* child)
{
    if (!child || child->parent != this)
        return;

    // The child leaves the list and loses its parent before it can be deleted, so
    // removeFromParent() in its destructor returns at once instead of coming back here.
    children.erase(child);
    child->parent = nullptr;
    // Later drags and the release would otherwise still be sent to a child that has left, or no
    // longer exists.
    if (input.getCapturedChild() == child)
        input.releaseCapture();
    layoutDirty = true;

    if (child->ownedByParent || child->markedForRemoval)
    {
        // Told before the delete, while the object still has its full type: called from ~Widget,
        // these would no longer reach the overrides of subclasses. A child that is only let go
        // isn't told.
        child->willDisappear();
        child->didDisappear();
        delete child;
    }
}

void Widget::removeFromParent()
{
    if (!parent)
        return;
    // With both flags cleared, removeChild() can't delete this widget, which may be in its
    // destructor already. They are put back afterwards, so an owned widget that is added elsewhere
    // belongs to its new parent.
    const bool wasOwned = std::exchange(ownedByParent, false);
    const bool wasMarked = std::exchange(markedForRemoval, false);
    parent->removeChild(this);
    ownedByParent = wasOwned;
    markedForRemoval = wasMarked;
}

void Widget::removeAllChildren()
{
    WidgetList::Walk walk(children);
    while (Widget* child = walk.next())
        removeChild(child);
}

void Widget::removeMarkedChildren()
{
    WidgetList::Walk walk(children);
    while (Widget* child = walk.next())
        if (child->markedForRemoval)
            removeChild(child);
}

void Widget::layoutIfDirty()
{
    if (!layoutDirty)
        return;
    layoutChildren();
    // Cleared after the layout, so a mark that placing the children sets on this widget doesn't
    // cause another round.
    layoutDirty = false;
}

void Widget::update(double elapsedMs)
{
    layoutIfDirty();    // animations begin where their widgets stand
    tellChildren([&](Widget& child) { child.update(elapsedMs); });
    // Marked children go only after the updates of all children have returned, so a widget may
    // mark itself in its own update(). The second layout then closes the gaps before the next
    // draw.
    removeMarkedChildren();
    layoutIfDirty();
}

void Widget::draw()
{
    if (!isVisible())
        return;
    beginDraw();
    drawContent();
    // The children are drawn between beginDraw() and endDraw(), so they inherit matrix, colour and
    // clip. An invisible widget hides its whole subtree.
    for (Widget* child : children)
        child->draw();
    endDraw();
}

void Widget::beginDraw()
{
    if (additiveBlending)
        ofEnableAdditiveBlending();
    ofPushMatrix();
    transform.applyToDrawing();
    ofPushColorFactorHex(color);
    if (clipMode != NoClip)
        applyClip();
}

void Widget::endDraw()
{
    if (clipMode != NoClip)
        ofPopClipRect();
    ofPopColorFactor();
    ofPopMatrix();
    if (additiveBlending)
        ofEnableAlphaBlending();
}

void Widget::applyClip()
{
    // Pushed first in each mode, since endDraw() pops once for whatever mode isn't NoClip. Bounds
    // and clipRect are in the widget's own coordinates and are mapped to the root's; the design
    // rectangle is used as it is.
    ofPushClipRect();
    switch (clipMode)
    {
    case NoClip:
        break;
    case Unclipped:
        ofPopScissor();
        break;
    case ClipToBounds:
        applyLogicalClip(getGlobalTransform().transformRect(bounds));
        break;
    case ClipToRect:
        applyLogicalClip(getGlobalTransform().transformRect(clipRect));
        break;
    case ClipToScreen:
        applyLogicalClip(ScreenMetrics::instance().getDesignRect());
        break;
    }
}

// Appearing and disappearing

void Widget::willAppear()
{
    onScreen = false;
    // Must come before the children are told, as the layout may create some of them.
    loadPendingXml();
    if (resourcesUnloaded)
    {
        loadResources(false);
        resourcesUnloaded = false;
    }

    tellChildren([](Widget& child) { child.willAppear(); });
    input.releaseCapture();

    if (!showIf.empty())
        setConditionVisible(evaluateShowIf());
    // A size of 0 x 0 counts as not given. It is taken from the children only now, when they have
    // loaded and may have sizes of their own.
    if (rect.width == 0 && rect.height == 0)
        fitToChildren(false);
}

void Widget::didAppear()
{
    onScreen = true;
    tellChildren([](Widget& child) { child.didAppear(); });
}

void Widget::willDisappear()
{
    tellChildren([](Widget& child) { child.willDisappear(); });
    onScreen = false;
}

void Widget::didDisappear()
{
    // The exchange leaves nothing behind, so a second call neither unsubscribes nor unregisters
    // again; resourcesUnloaded does the same for the resources below.
    if (EventListener* const listener = std::exchange(hearing, nullptr))
        EventDispatcher::instance().unsubscribeAll(listener);
    for (const std::string& name : std::exchange(answersTo, {}))
        unregisterCommandHandler(name, dynamic_cast<CommandHandler*>(this));
    tellChildren([](Widget& child) { child.didDisappear(); });
    if (!resourcesUnloaded)
    {
        resourcesUnloaded = true;
        unloadResources();
    }
}

void Widget::hearWhileShown(const std::vector<std::string>& events)
{
    hearing = dynamic_cast<EventListener*>(this);
    for (const std::string& event : events)
        EventDispatcher::instance().subscribe(event, hearing);
}

void Widget::answerWhileShown(const std::string& handlerName)
{
    if (handlerName.empty())
        return;
    getCommandHandlerRegistry()[handlerName] = dynamic_cast<CommandHandler*>(this);
    answersTo.push_back(handlerName);
}

void Widget::loadDeferred(LoadQueue& queue)
{
    if (xmlPending && !xmlFile.empty())
    {
        const std::string path = getAspectPath(xmlFile);
        // A file not yet parsed takes two turns: the first only fills the cache and queues this
        // widget again, the second finds the document there, builds the children and queues them.
        if (!isXmlDocumentCached(path))    // parsing a large file is a step of its own
        {
            loadXmlDocumentCached(path);
            queue.emplace_back(this);
            return;
        }
    }

    loadPendingXml();
    if (resourcesUnloaded)
        loadResources(true);    // and once more when it appears: the pictures are ready then
    for (size_t i = children.size(); i > 0; --i)
        queue.emplace_back(children[i - 1]);
}

bool Widget::setXmlFile(const std::string& path)
{
    if (path == xmlFile)
        return false;
    xmlFile = path;
    xmlPending = true;
    // Makes the next willAppear() call loadResources() again, even if the resources of the
    // previous file are still loaded.
    resourcesUnloaded = true;
    return true;
}

void Widget::loadPendingXml()
{
    if (!xmlPending || xmlFile.empty())
        return;
    loadXmlFile(xmlFile);
    // From here on further calls do nothing, so willAppear() after loadDeferred() doesn't apply
    // the same layout twice.
    xmlPending = false;
}

bool Widget::evaluateShowIf()
{
    return evaluateCondition(showIf, this);
}

// Input

bool Widget::touchDown(const ofPoint& point)
{
    return input.press(point);
}

bool Widget::touchMoved(const ofPoint& point)
{
    return input.drag(point);
}

bool Widget::touchUp(const ofPoint& point)
{
    return input.release(point);
}

bool Widget::mouseMoved(const ofPoint& point)
{
    return input.hover(point);
}

bool Widget::mouseScrolled(const ofPoint& delta)
{
    return input.scroll(delta);
}

void Widget::touchCancelled(const ofPoint& point)
{
    input.cancel(point);
}

void Widget::resetTouches()
{
    input.releaseCapture();
    tellChildren([](Widget& child) { child.resetTouches(); });
}

bool Widget::touchesBegan(const TouchMap& touches)
{
    // Only the root clears old captures, as resetTouches() reaches the whole subtree from there.
    if (!parent)
        resetTouches();
    return input.pressAll(touches);
}

void Widget::touchesMoved(const TouchMap& touches)
{
    input.dragAll(touches);
}

void Widget::touchesEnded(const TouchMap& touches)
{
    input.releaseAll(touches);
}

void Widget::touchesCancelled(const TouchMap& touches)
{
    input.cancelAll(touches);
}

void Widget::keyPressed(int key)
{
    tellChildren([&](Widget& child) { child.keyPressed(key); });
}

void Widget::keyReleased(int key)
{
    tellChildren([&](Widget& child) { child.keyReleased(key); });
}

// Place and size

void Widget::setPosition(const ofPoint& position)
{
    // The position is kept twice: rect serves layout and getRect(), transform serves drawing and
    // hit tests. Both must change together.
    rect.x = position.x;
    rect.y = position.y;
    transform.setPosition(position);
}

void Widget::setPositionXY(float x, float y)
{
    rect.x = x;
    rect.y = y;
    transform.setPosition({x, y, 0});
}

ofPoint Widget::getPosition() const
{
    return {rect.x, rect.y, 0};
}

void Widget::setRect(const ofRectangle& newRect)
{
    if (newRect == rect)
        return;

    const bool resized = newRect.width != rect.width || newRect.height != rect.height;
    rect = newRect;
    bounds = {0, 0, rect.width, rect.height};
    transform.setPosition({rect.x, rect.y, 0});
    // A pivot that was never set stays in the middle: at 100 x 40 it is (50, 20). One set on
    // purpose is left alone.
    if (transform.hasDefaultPivot())
        transform.setPivot({rect.width / 2, rect.height / 2, -1});

    if (resized)
    {
        layoutDirty = true;
        if (parent)
            parent->onChildResized();
    }
}

void Widget::setSize(const ofRectangle& size)
{
    // Uses |= so that a mark set earlier survives a call that changes nothing. The x and y of the
    // argument are ignored.
    layoutDirty |= size.width != bounds.width || size.height != bounds.height;
    bounds = {0, 0, size.width, size.height};
    rect.width = size.width;
    rect.height = size.height;
}

void Widget::setScale(float scale)
{
    transform.setScale({scale, scale, 0});
}

Affine2D Widget::getGlobalTransform() const
{
    Affine2D global = transform.getMatrix();
    // Goes from the inside out, own matrix first. With plain shifts of 10 here and 100 in the
    // parent, a local x of 5 becomes 15, then 115.
    for (const Widget* ancestor = parent; ancestor; ancestor = ancestor->parent)
        global = global.followedBy(ancestor->transform.getMatrix());
    return global;
}

bool Widget::fitToChildren(bool visibleOnly)
{
    if (children.empty())
        return false;

    // Anchored neighbours may not have moved apart yet.
    ofPoint extent = measureFlow(*this);
    // Only right and bottom edges count, measured from this widget's origin. Children at (0, 0,
    // 50, 20) and (40, 10, 30, 30) give 70 x 40, unless the flow needs more.
    for (const Widget* child : children)
    {
        if (visibleOnly && !child->isVisible())
            continue;
        const ofRectangle& place = child->getRect();
        extent.x = std::max(extent.x, place.x + place.width);
        extent.y = std::max(extent.y, place.y + place.height);
    }

    // Compared before setRect(), which overwrites the old size.
    const bool changed = extent.x != rect.width || extent.y != rect.height;
    setRect({rect.x, rect.y, extent.x, extent.y});
    return changed;
}

void Widget::fitToChildrenUpwards()
{
    // Stops above the root or at the first widget whose size stays the same, which includes one
    // without children.
    for (Widget* widget = this; widget && widget->fitToChildren(false);)
    {
        widget = widget->parent;
        if (widget)
            widget->markLayoutDirty();    // it may have to move
    }
}

void Widget::layoutChildren()
{
    arrangeChildren(*this);
}

// Look

void Widget::setVisible(bool visible)
{
    hidden = !visible;
}

void Widget::setConditionVisible(bool visible)
{
    // The flag and the argument are opposites, so being equal means a change: hidden by the
    // condition (true) and now to be visible (true).
    if (hiddenByCondition == visible && parent)
        parent->markLayoutDirty();    // its neighbours close the gap, or make room
    hiddenByCondition = !visible;
}

void Widget::setAlpha(float alpha)
{
    // The fraction is cut off: 0.5 gives 127, which getAlpha() returns as about 0.498. The clamp
    // keeps the value within one byte.
    const uint32_t byte = static_cast<uint32_t>(std::clamp(alpha, 0.0f, 1.0f) * 255);
    color = byte << 24 | (color & 0xFFFFFF);
}

float Widget::getAlpha() const
{
    return (color >> 24) / 255.0f;
}

// Names and relations

void Widget::setName(const std::string& newName)
{
    name = newName;
}

Widget* Widget::findChild(std::string_view wanted, bool recursive)
{
    // All direct children are checked before any subtree, so a direct child wins over a deeper one
    // of the same name under an earlier sibling.
    for (Widget* child : children)
        if (child->name == wanted)
            return child;
    if (recursive)
        for (Widget* child : children)
            if (Widget* found = child->findChild(wanted, true))
                return found;
    return nullptr;
}

void Widget::setChildVisible(std::string_view wanted, bool visible)
{
    Widget* const child = findChild(wanted, true);
    if (!child)
        return;
    // The mark goes to the child's own parent, which may lie well below this widget.
    if (child->hidden == visible)
        child->parent->markLayoutDirty();    // its neighbours close the gap, or make room
    child->setVisible(visible);
}

void Widget::setButtonDelegate(JButtonDelegate* delegate, bool recursive)
{
    for (Widget* child : children)
    {
        child->takeButtonDelegate(delegate);
        if (recursive)
            child->setButtonDelegate(delegate, true);
    }
}

const WidgetList& Widget::getChildren() const
{
    return children;
}

WidgetList& Widget::getChildren()
{
    return children;
}

std::string Widget::getPath() const
{
    // A widget "ok" in a root "menu" gives "menu.ok."; one without a name adds just the dot.
    return (parent ? parent->getPath() : "") + name + ".";
}

std::string Widget::getInheritedProperty(const std::string& key) const
{
    // Begins with this widget. An entry with an empty value ends the search too, so "" can mean
    // either that or no entry at all.
    for (const Widget* widget = this; widget; widget = widget->parent)
        if (const auto found = widget->entries().find(key); found != widget->entries().end())
            return found->second;
    return "";
}

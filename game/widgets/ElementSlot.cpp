/*
 * Holds at most one element and switches its children between the empty and the filled look.
 * Events, the "clear" button and callers all go through setElement, which replaces the element,
 * sets what is visible and then sends "add" or "remove". A press on a filled slot arms a drag, and
 * moving far enough reports it once. The slot itself does not remove the dragged element; that is
 * left to the listener.
 */
#include "game/widgets/ElementSlot.h"

#include "core/JsonDocument.h"
#include "core/Xml.h"
#include "ui/widgets/Label.h"

#include <cmath>

static constexpr float dragDistance = 4;

ElementSlot::ElementSlot(const std::string& name) : Widget(name) {}

void ElementSlot::loadFromXml(const std::string& basePath, const TiXmlElement* element)
{
    Widget::loadFromXml(basePath, element);
    eventName = getXmlAttribute(element, "event", eventName);
}

void ElementSlot::willAppear()
{
    Widget::willAppear();
    // Each appearance starts empty, whatever the slot held before, and sends "remove" even if
    // there was nothing in it.
    setElement(nullptr);
    for (const char* name : {"clear", "click"})
        if (auto* button = findChildOf<JButton>(name))
            button->delegate = this;
    hearWhileShown({eventName});
}

Widget* ElementSlot::getFrame()
{
    return findChild("frame", true);
}

void ElementSlot::setElement(std::unique_ptr<ElementWidget> newElement)
{
    const bool filled = newElement != nullptr;
    // The old element leaves the tree before the new one is adopted, so the two are never in the
    // slot together.
    if (element)
        element->getParent()->removeChild(element.get());
    element = nullptr;

    setChildVisible("frame", !filled);
    setChildVisible("element", filled);
    setChildVisible("clear", filled);
    setChildVisible("click", !filled);

    if (Widget* place = findChild("element", true); place && filled)
    {
        newElement->setPositionXY(0, 0);
        newElement->setVisible(true);
        // Ownership goes to the child "element"; the slot keeps only a pointer to it.
        element = place->adopt(std::move(newElement), 0);
    }
    // Sent last, so a listener that asks for getElement already gets the new state.
    sendTextEvent("event_element_slot", this, filled ? "add" : "remove");
}

void ElementSlot::buttonClicked(JButton* button)
{
    if (button->getName() == "clear")
        setElement(nullptr);
    else if (button->getName() == "click")
        sendTextEvent("event_element_slot", this, "click");
}

bool ElementSlot::onEvent(const Event& event)
{
    const auto* data = event.data.as<JsonDocument>();
    // Events without JSON data, or with an empty document, leave the slot as it is.
    if (event.name != eventName || !data || data->isEmpty())
        return false;

    const JsonNodeRef description = data->child("element");
    auto filling = std::make_unique<ElementWidget>(description.child("name").asString());
    filling->setFrameKind(parseElementFrameKind(description.child("frame").asString()));
    Widget* place = findChild("element", true);
    // With "slotSize" the element takes the bounds of its place; otherwise it keeps the size of
    // its frame.
    if (place && description.child("size").child("slotSize").asBool())
        filling->setRect(place->getBounds());
    filling->willAppear();
    setElement(std::move(filling));

    if (const JsonNodeRef text = data->child("text"))
        setChildText(*this, text.child("id").asString(), false, text.child("msg").asString());
    return false;
}

// Pulling the element out

bool ElementSlot::touchDown(const ofPoint& point)
{
    const bool taken = Widget::touchDown(point);
    pressPoint = toLocal(point);
    // An empty slot, or a press outside the bounds, cannot start a drag. The point is kept in
    // local coordinates, like the one it is compared with in touchMoved.
    dragArmed = element && getBounds().inside(pressPoint);
    return taken || dragArmed;
}

bool ElementSlot::touchMoved(const ofPoint& point)
{
    const bool taken = Widget::touchMoved(point);
    const ofPoint way = toLocal(point) - pressPoint;
    if (element && dragArmed && std::hypot(way.x, way.y) > dragDistance)
    {
        // Disarmed before the event goes out, so one press reports one drag, even if the listener
        // changes the slot. From x = 30, a move to 34 is not yet far enough, but 35 is.
        dragArmed = false;
        sendEvent("event_element_slot_dragged", this, element.get());
    }
    return taken;
}

bool ElementSlot::touchUp(const ofPoint& point)
{
    dragArmed = false;
    return Widget::touchUp(point);
}

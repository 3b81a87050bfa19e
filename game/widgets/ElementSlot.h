#pragma once

#include "core/EventDispatcher.h"
#include "game/widgets/ElementWidget.h"
#include "ui/widgets/JButton.h"

// "ElementSlot": a place for one element. The event named in its layout fills it:
// {"element": {"name": "Fire", "frame": "solid", "size": {"slotSize": true}}, "text": {"id": "title", "msg": "1"}}
// Children: "frame" and the button "click" show while it is empty, "element" and the button "clear" while it is not.
// Tells with "event_element_slot" that it was filled ("add"), emptied ("remove") or clicked while empty ("click"), and
// with "event_element_slot_dragged" that the player pulls the element out.
class ElementSlot : public Widget, public JButtonDelegate, public EventListener
{
public:
    explicit ElementSlot(const std::string& name = "");

    void setElement(std::unique_ptr<ElementWidget> newElement);    // null empties it
    ElementWidget* getElement() const { return element.get(); }
    Widget* getFrame();

    void loadFromXml(const std::string& basePath, const TiXmlElement* element) override;
    void willAppear() override;
    bool touchDown(const ofPoint& point) override;
    bool touchMoved(const ofPoint& point) override;
    bool touchUp(const ofPoint& point) override;
    void buttonClicked(JButton* button) override;
    bool onEvent(const Event& event) override;

private:
    WidgetPointer<ElementWidget> element;    // owned by the child "element"
    ofPoint pressPoint;
    bool dragArmed = false;
    std::string eventName;
};

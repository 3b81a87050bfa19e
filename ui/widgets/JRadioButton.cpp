/*
 * Lets check buttons switch each other off through an event, without a list of their group. An
 * accepted change is settled first and then dispatched with its layout, group and state; another
 * radio button that hears of an On in its own layout and group turns Off.
 */
#include "ui/widgets/JRadioButton.h"

#include "core/Xml.h"
#include "ui/Layout.h"
#include "ui/Screens.h"

static const std::string changeEvent = "event_radio_button_change";

JRadioButton::JRadioButton(const std::string& name) : JCheckButton(name)
{
    EventDispatcher::instance().subscribe(changeEvent, this);
}

void JRadioButton::loadFromXml(const std::string& basePath, const TiXmlElement* element)
{
    layoutName = getXmlAttribute(element, "layout", "current");
    if (layoutName == "current")
    {
        // The name is looked up once, while loading, so the button stays with that layout when
        // another becomes the current one.
        const Layout* layout = getCurrentLayout();
        layoutName = layout ? layout->layoutId : "";
    }
    group = getXmlAttribute(element, "group", group);
    JCheckButton::loadFromXml(basePath, element);
}

bool JRadioButton::canChange() const
{
    // Refusing a click while On keeps the player from leaving the group with nothing chosen.
    return state != On && JCheckButton::canChange();
}

void JRadioButton::completeChange(bool accepted)
{
    // This is read first because the base call ends the pending state.
    const bool changes = accepted && isPending();
    JCheckButton::completeChange(accepted);
    if (!changes)
        return;

    JEvent event(changeEvent, this, "");
    JsonDocument& data = *event.data.as<JsonDocument>();
    data.getOrCreateChild("layout", JsonString).setString(layoutName);
    data.getOrCreateChild("group", JsonString).setString(group);
    data.getOrCreateChild("state", JsonInt).setInt(state);
    data.getOrCreateChild("name", JsonString).setString(getName());
    EventDispatcher::instance().dispatch(event);
}

bool JRadioButton::onEvent(const Event& event)
{
    const JsonDocument* data = event.data.as<JsonDocument>();
    // Without the check of the sender, the button that was just switched on would switch itself
    // off.
    if (event.name != changeEvent || !data || event.sender.as<JRadioButton>() == this)
        return false;
    if (data->child("layout").asString() == layoutName && data->child("group").asString() == group &&
        data->child("state").asInt() == On)
    {
        // The state is set directly, so no delegate is asked and no further event is sent.
        state = Off;
        updateStateImages();
    }
    return false;
}
